/*
 * Brings the table of sound files up to the current list in steps, each of which looks at what the
 * database holds, not at a version number. It first makes the table from the former one if need
 * be, then adds the later noises, then throws out an outdated list of reverbs, and last fills in
 * the reverbs where there are none. Each step relies on what the one before has left, so their
 * order matters. On a database that is up to date each check fails to match and nothing is
 * written, so it can run again at any time.
 */
#include "library/DatabaseUpgrade.h"

#include "definitions/FixedTexts.h"
#include "library/database/LibraryTables.h"

namespace
{
// The number of noises by which a database with only the first list is known; those themselves
// aren't in this code. It must stay as it is when laterNoises grows. With the 41 paths below a
// filled list has 82 + 41 = 123 noises, so a path that is merely appended there never reaches a
// database that already has 123: that would take a check of its own.
constexpr int numFirstNoises = 82;

/** Those that came after the first. */
constexpr const char* laterNoises[] = {
    "4 CYMBAL/01 Classic Japan/00 90s Hat 1 WID0002.wav",
    "4 CYMBAL/01 Classic Japan/00 90s Hat 2 WID0007.wav",
    "4 CYMBAL/01 Classic Japan/00 90s Hat 3 WID0008.wav",
    "4 CYMBAL/01 Classic Japan/00 90s Hat 4 WID0160.wav",
    "4 CYMBAL/01 Classic Japan/01 80s Hat WID0720.wav",
    "4 CYMBAL/01 Classic Japan/10 90s Ride WID0600.wav",
    "4 CYMBAL/01 Classic Japan/20 90s Crash WID0717.wav",
    "4 CYMBAL/01 Classic Japan/21 80s Crash WID0716.wav",
    "4 CYMBAL/02 Hi-Hat/00 Acoustic Hat 1 WID0337.wav",
    "4 CYMBAL/02 Hi-Hat/00 Acoustic Hat 2 WID0327.wav",
    "4 CYMBAL/02 Hi-Hat/00 Acoustic Hat 3 WID0009.wav",
    "4 CYMBAL/02 Hi-Hat/10 Bright Hat WID0057.wav",
    "4 CYMBAL/02 Hi-Hat/20 Metallic Hat 1 WID0326.wav",
    "4 CYMBAL/02 Hi-Hat/20 Metallic Hat 2 WID0722.wav",
    "4 CYMBAL/03 Ride/00 Acoustic Ride 1 WID0159.wav",
    "4 CYMBAL/03 Ride/00 Acoustic Ride 2 WID0593.wav",
    "4 CYMBAL/03 Ride/00 Acoustic Ride 3 WID0599.wav",
    "4 CYMBAL/03 Ride/00 Acoustic Ride 4 WID0602.wav",
    "4 CYMBAL/03 Ride/10 Electronic Ride WID0041.wav",
    "4 CYMBAL/04 Crash/00 Acoustic Crash 1 WID0033.wav",
    "4 CYMBAL/04 Crash/00 Acoustic Crash 2 WID0032.wav",
    "4 CYMBAL/04 Crash/00 Acoustic Crash 3 WID0028.wav",
    "4 CYMBAL/04 Crash/10 Electronic Crash 1 WID0719.wav",
    "4 CYMBAL/04 Crash/10 Electronic Crash 2 WID0312.wav",
    "5 PERCUSSION/01 Clap/00 Clap 1 WID0925.wav",
    "5 PERCUSSION/01 Clap/00 Clap 2 XvQ.wav",
    "5 PERCUSSION/01 Clap/00 Clap 3 XvQ.wav",
    "5 PERCUSSION/01 Clap/00 Clap 4 XvQ.wav",
    "5 PERCUSSION/02 Snare/00 Snare 1 WID0182.wav",
    "5 PERCUSSION/02 Snare/00 Snare 2 WID0623.wav",
    "5 PERCUSSION/02 Snare/00 Snare 3 XvQ.wav",
    "5 PERCUSSION/02 Snare/00 Snare 4 XvQ.wav",
    "5 PERCUSSION/03 Percussion/10 Tambourine 1 XvQ.wav",
    "5 PERCUSSION/03 Percussion/10 Tambourine 2 XvQ.wav",
    "5 PERCUSSION/03 Percussion/20 Shaker 1 XvQ.wav",
    "5 PERCUSSION/03 Percussion/20 Shaker 2 XvQ.wav",
    "5 PERCUSSION/03 Percussion/30 Maracas 1 XvQ.wav",
    "5 PERCUSSION/03 Percussion/30 Maracas 2 XvQ.wav",
    "5 PERCUSSION/03 Percussion/40 Conga 1 WID0293.wav",
    "5 PERCUSSION/03 Percussion/40 Conga 2 XvQ.wav",
    "5 PERCUSSION/03 Percussion/50 Bongo XvQ.wav",
};

// Unlike the noises, this is the whole list, as reverbs are replaced together and not added one by
// one. It must not contain a path from outdatedReverbs, or each run would remove and refill the
// list and report a change. A change made here alone doesn't reach databases that already have
// reverbs: for that, outdatedReverbs needs a path that the list until now has and the new one
// lacks.
constexpr const char* reverbs[] = {
    "01 HALL/00 Standard/00 Off 0.generated",
    "01 HALL/00 Standard/00 Standard Hall 1 0.generated",
    "01 HALL/00 Standard/00 Standard Hall 2 r12.wav",
    "01 HALL/00 Standard/00 Standard Hall 3 r12.wav",
    "01 HALL/00 Standard/10 Smooth Hall 1 r12.wav",
    "01 HALL/00 Standard/10 Smooth Hall 2 r12.wav",
    "01 HALL/00 Standard/10 Smooth Hall 3 r12.wav",
    "01 HALL/02 Textured/00 Body Hall r12.wav",
    "01 HALL/02 Textured/00 Character Hall 1 r12.wav",
    "01 HALL/02 Textured/00 Character Hall 2 r12.wav",
    "01 HALL/02 Textured/00 Direct Hall 1 r12.wav",
    "01 HALL/02 Textured/00 Direct Hall 2 r12.wav",
    "01 HALL/02 Textured/00 Heavy Hall r12.wav",
    "01 HALL/02 Textured/00 Slap Hall r12.wav",
    "01 HALL/02 Textured/00 Thin Hall r12.wav",
    "01 HALL/03 Non-Linear/00 Non-Linear Hall 1 r12.wav",
    "01 HALL/03 Non-Linear/00 Non-Linear Hall 2 r12.wav",
    "01 HALL/03 Non-Linear/00 Non-Linear Hall 3 r12.wav",
    "01 HALL/03 Non-Linear/00 Non-Linear Hall 4 r12.wav",
    "02 EPIC/05 Smooth/00 Just Epic r12.wav",
    "02 EPIC/05 Smooth/00 Verb Factory r12.wav",
    "02 EPIC/05 Smooth/10 Halls Of Light r12.wav",
    "02 EPIC/05 Smooth/10 Rarefied Air r12.wav",
    "02 EPIC/05 Smooth/10 Smoke Tunnel r12.wav",
    "02 EPIC/05 Smooth/10 The Cavern r12.wav",
    "02 EPIC/07 Textured/10 Colossal Comb r12.wav",
    "02 EPIC/07 Textured/10 Infinity Comb r12.wav",
    "02 EPIC/07 Textured/20 Bass Warehouse r12.wav",
    "02 EPIC/07 Textured/20 Big Time r12.wav",
    "02 EPIC/07 Textured/20 Boomtown r12.wav",
    "02 EPIC/07 Textured/30 Epic Metal r12.wav",
    "02 EPIC/07 Textured/30 Metal Forever r12.wav",
    "02 EPIC/07 Textured/40 Digital Spectre r12.wav",
    "02 EPIC/07 Textured/40 Steel Hall r12.wav",
    "02 EPIC/07 Textured/40 The Resonator r12.wav",
    "02 EPIC/10 Sustained/00 Wall Of Sound r12.wav",
    "02 EPIC/10 Sustained/05 Fade From Black r12.wav",
    "02 EPIC/10 Sustained/10 Stereo Slider r12.wav",
    "02 EPIC/10 Sustained/10 The Vortex r12.wav",
    "02 EPIC/10 Sustained/15 Decelerator r12.wav",
    "02 EPIC/10 Sustained/20 Pure White r13.wav",
    "02 EPIC/10 Sustained/25 Pure Pink r13.wav",
    "03 SPECIAL/15 Weird Spaces/00 Basket Ball r12.wav",
    "03 SPECIAL/15 Weird Spaces/00 Bucket Reverb r12.wav",
    "03 SPECIAL/15 Weird Spaces/00 Clapback r12.wav",
    "03 SPECIAL/15 Weird Spaces/00 Metal Magic r12.wav",
    "03 SPECIAL/15 Weird Spaces/00 Rez It r12.wav",
    "03 SPECIAL/15 Weird Spaces/00 Slackbap r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 AyAyAy r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Evil Laughter r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Little Whoop r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Pssst r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Quack Attack r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Robot Says Yo r12.wav",
    "03 SPECIAL/16 Weird Sounds/00 Zapback r12.wav",
    "03 SPECIAL/17 Sweeps/00 Falling Stars r12.wav",
    "03 SPECIAL/17 Sweeps/00 Rez Hiss r12.wav",
    "03 SPECIAL/17 Sweeps/00 Rez It Down r12.wav",
    "03 SPECIAL/17 Sweeps/00 Rez It Up r12.wav",
    "03 SPECIAL/17 Sweeps/00 Swell Time r12.wav",
    "03 SPECIAL/17 Sweeps/00 Takeoff r12.wav",
    "04 MECHANICAL/12 Metallic/10 Air Duct Explorer r12.wav",
    "04 MECHANICAL/12 Metallic/10 Glass Digger r12.wav",
    "04 MECHANICAL/12 Metallic/10 Reso Panel r12.wav",
    "04 MECHANICAL/12 Metallic/15 Distant Foundry r12.wav",
    "04 MECHANICAL/12 Metallic/20 Discordant Space r12.wav",
    "04 MECHANICAL/12 Metallic/20 Reverb Robot r12.wav",
    "04 MECHANICAL/12 Metallic/30 Bang On The Pipes r12.wav",
    "04 MECHANICAL/12 Metallic/30 Brass Chamber r12.wav",
    "04 MECHANICAL/12 Metallic/30 Hit Factory r12.wav",
    "04 MECHANICAL/20 Spring/10 Standard Spring r12.wav",
    "04 MECHANICAL/20 Spring/20 Direct Spring r12.wav",
    "04 MECHANICAL/20 Spring/30 Dark Spring 1 r12.wav",
    "04 MECHANICAL/20 Spring/30 Dark Spring 2 r12.wav",
    "04 MECHANICAL/20 Spring/50 Comb Spring r12.wav",
    "04 MECHANICAL/20 Spring/50 Scooped Spring r12.wav",
    "04 MECHANICAL/20 Spring/50 Thin Spring 1 r12.wav",
    "04 MECHANICAL/20 Spring/50 Thin Spring 2 r12.wav",
    "04 MECHANICAL/20 Spring/50 Thin Spring 3 r12.wav",
    "04 MECHANICAL/25 Plate/10 Standard Plate 1 r12.wav",
    "04 MECHANICAL/25 Plate/10 Standard Plate 2 r12.wav",
    "04 MECHANICAL/25 Plate/10 Standard Plate 3 r12.wav",
    "04 MECHANICAL/25 Plate/20 Realistic Plate r12.wav",
    "04 MECHANICAL/25 Plate/30 Character Plate r12.wav",
    "04 MECHANICAL/25 Plate/40 Heavy Plate r12.wav",
    "04 MECHANICAL/25 Plate/50 Thin Plate r12.wav",
    "05 ROOM/30 Standard/00 Standard Room 1 r12.wav",
    "05 ROOM/30 Standard/00 Standard Room 2 r12.wav",
    "05 ROOM/30 Standard/00 Standard Room 3 r12.wav",
    "05 ROOM/30 Standard/10 Diffuse Room r12.wav",
    "05 ROOM/30 Standard/20 Thin Room 1 r12.wav",
    "05 ROOM/30 Standard/20 Thin Room 2 r12.wav",
    "05 ROOM/32 Textured/00 Character Room 1 r12.wav",
    "05 ROOM/32 Textured/00 Character Room 2 r12.wav",
    "05 ROOM/32 Textured/00 Direct Room 1 r12.wav",
    "05 ROOM/32 Textured/00 Direct Room 2 r12.wav",
    "05 ROOM/32 Textured/00 Scooped Room r12.wav",
    "05 ROOM/32 Textured/00 Slap Room r12.wav",
    "05 ROOM/35 Small Spaces/10 Standard Small r12.wav",
    "05 ROOM/35 Small Spaces/20 Diffuse Small r12.wav",
    "05 ROOM/35 Small Spaces/30 Heavy Small 1 r12.wav",
    "05 ROOM/35 Small Spaces/30 Heavy Small 2 r12.wav",
    "05 ROOM/35 Small Spaces/40 Reverse Small r12.wav",
    "05 ROOM/35 Small Spaces/50 Gated Small r12.wav",
    "06 NON-LINEAR/40 Gated/00 Standard Gated 1 r12.wav",
    "06 NON-LINEAR/40 Gated/00 Standard Gated 2 r12.wav",
    "06 NON-LINEAR/40 Gated/00 Standard Gated 3 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Character Gated 1 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Character Gated 2 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Character Gated 3 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Short Gated r12.wav",
    "06 NON-LINEAR/40 Gated/20 Thin Gated 1 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Thin Gated 2 r12.wav",
    "06 NON-LINEAR/40 Gated/20 Thin Gated 3 r12.wav",
    "06 NON-LINEAR/40 Gated/99 80s Snare Gated r12.wav",
    "06 NON-LINEAR/45 Slap/00 Audible Echoes r12.wav",
    "06 NON-LINEAR/45 Slap/00 Back Slapper r12.wav",
    "06 NON-LINEAR/45 Slap/00 Buzzed r12.wav",
    "06 NON-LINEAR/45 Slap/00 Delays Likely r12.wav",
    "06 NON-LINEAR/45 Slap/00 Lo-Fi Reflections r12.wav",
    "06 NON-LINEAR/45 Slap/00 Ricochet r12.wav",
    "06 NON-LINEAR/45 Slap/00 Rushing Taps r12.wav",
    "06 NON-LINEAR/45 Slap/00 Sand Blast r12.wav",
    "06 NON-LINEAR/45 Slap/00 Slap Backer r12.wav",
    "06 NON-LINEAR/45 Slap/00 Slap Fight r12.wav",
    "06 NON-LINEAR/45 Slap/00 Stereo Punch r12.wav",
    "06 NON-LINEAR/45 Slap/00 Tap Slap r12.wav",
    "06 NON-LINEAR/45 Slap/00 Taps And Tails r12.wav",
};

/** Each earlier list of reverbs has one of these. */
constexpr const char* outdatedReverbs[] = { "01 HALL/02 Textured/00 Thin Hall Thin-Medium_042.wav",
                                            "02 EPIC/10 Modern/00 Wall Of Sound r12.wav" };

/** A count that fails equals no number, and fails the transaction. */
bool upgradeInTransaction (Database& database)
{
    const auto& files = LibraryTables::files;
    const auto& formerFiles = LibraryTables::formerFiles;
    // Tells a run that has written something from one that found all in order. It says nothing
    // about success, which only the transaction knows.
    auto hasChanged = false;

    // Each row that is inserted goes through here, so that none can be added without being
    // reported. The values stand in the order of the table's columns: kind, path, downloaded. The
    // result of the insertion isn't looked at, as upgradeDatabase() goes by that of the whole
    // transaction.
    const auto add = [&] (const char* kind, const juce::String& path, bool downloaded) {
        database.execute (files.insert ({ kind, path, flagToText (downloaded) }));
        hasChanged = true;
    };

    // The former table is only read while the new one doesn't exist. Once that is there, its own
    // rows count, and old flags can't overwrite newer ones.
    if (files.existsIn (database) != true)
    {
        // With neither table there is no list that could be upgraded. The database is left as it
        // is, without even an empty table, and no change is reported.
        if (formerFiles.existsIn (database) != true)
            return false;

        // The former table stays where it is: the check above keeps it from being read a second
        // time.
        database.execute (files.create());
        // Set here and not only in add(), as a new table is a change even if the former one has no
        // rows to copy.
        hasChanged = true;

        // The former table has no kind, only a path and a flag, and all its rows become noises.
        // The flags come along, so that what has been downloaded needn't be fetched again.
        // value_or() returns the rows by value, which keeps them alive for the whole loop although
        // the query's result is gone by then.
        for (const auto& row : database.query (formerFiles.select()).value_or (Database::Rows()))
            add ("noise", row[0], flagFromText (row[1]));
    }

    // Comes after the copying, so that 82 rows from the former table get the later noises in the
    // same run. The count is taken once, before the loop, and is 123 afterwards, so the next run
    // skips this. Any other number, such as 81 or 123, leaves the noises alone.
    if (files.count (database, "kind = 'noise'") == numFirstNoises)
        for (const auto* path : laterNoises)
            add ("noise", path, false);

    // One outdated path is enough to remove all reverbs, not just that one. If "Thin Hall
    // Thin-Medium_042.wav" is found, the kind is emptied, and the second path then counts 0 and
    // removes nothing more. The flags of the removed rows are lost with them. hasChanged needn't
    // be set here, since the next step finds no reverbs and sets it by adding the new ones.
    for (const auto* path : outdatedReverbs)
        if (files.count (database, files.hasKey ("reverb", path)) == 1)
            database.execute (files.remove ("kind = 'reverb'"));

    // True in two cases: the table has just been made from the former one, which gave it noises
    // only, or the step above has emptied the list. It must therefore stay behind both. Generated
    // reverbs are entered as downloaded, as there is nothing to fetch for them; the others start
    // as not downloaded.
    if (files.count (database, "kind = 'reverb'") == 0)
        for (const juce::String path : reverbs)
            add ("reverb", path, path.endsWith (generatedFileEnding));

    return hasChanged;
}
} // namespace

// Joins two answers into one: whether the transaction went through, and whether there was anything
// to write. False therefore doesn't tell a failure from a database that was already up to date.
bool upgradeDatabase (Database& database)
{
    // Stands outside the lambda because the transaction returns only its own success.
    auto hasChanged = false;
    // The order of the operands matters: the transaction has to run before the flag is read. The
    // other way round, the flag would still be false and the upgrade would never start. If the
    // transaction fails after rows were added, the flag is true but the result is still false.
    return database.transaction ([&] { hasChanged = upgradeInTransaction (database); }) &&
           hasChanged;
}
