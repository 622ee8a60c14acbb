/*
 * Moves settings from an old module of a document to the newer module that took over the task: the
 * modulo of Crush to Drive, the envelope followers of Volume to Dynamics, and some filter types to
 * Liquid. Each of the three functions changes the document in place: it decides band by band what
 * is in use, copies that over, then adapts visibility and the order of the chain. The first two
 * can leave the chain or the selection untidy; moveFilterBandsToLiquid repairs both before its own
 * move. It counts Dynamics among the modules, which moveVolumeEnvelopesToDynamics adds.
 */
#include "upgrade/ModuleMoves.h"

#include "definitions/DefaultStates.h"
#include "definitions/Defs.h"
#include "definitions/StoredNames.h"
#include "upgrade/UpgradeToolkit.h"

namespace
{

/** The modules up to version "43", by their number. */
constexpr const char* moduleNames[] = { "time",  "crush", "filter", "pan",   "reverb",  "volume",
                                        "delay", "width", "noise",  "drive", "dynamics" };
// Eleven. Liquid is not counted, since moveFilterBandsToLiquid is what brings it in.
constexpr int numModules = int (std::size (moduleNames));

// A ValueTree is a reference to shared data and has one parent at most, so a part that goes to a
// second place has to be a copy.
juce::ValueTree copy (const Node& element) { return element.node.createCopy(); }

// A name can also be a path from the element, as "drive/linkLfos" below.
void set (const Node& element,
          std::initializer_list<std::pair<const char*, juce::var>> valuesByName)
{
    for (const auto& [name, value] : valuesByName)
        element.setProperty (name, value);
}

/** The last place of a module in the chain, or -1. */
int findSlot (const Node& slots, ModrixId module)
{
    // The search runs from the end, so of two equal slots the later one counts. An empty chain
    // gives -1 at once.
    auto slot = slots.node.getNumChildren() - 1;

    while (slot >= 0 && slots.childAt (slot).getIntProperty() != int (module))
        --slot;

    return slot;
}

// The number is the nameless property of the slot, which findSlot and tidyModuleSlots read back.
juce::ValueTree makeSlot (ModrixId module) { return Node::makeValueNode ({}, int (module)); }

/** An LFO of version "38" as a new module had it. */
juce::ValueTree makeLfo (float smoothing, const std::vector<juce::ValueTree>& points = {})
{
    return Node::makeNode (
        "LfoState", "lfo",
        { makeWave ("wave", points), Node::makeValueNode ("selectedWaveButton", 0),
          Node::makeValueNode ("timingMode", 0), Node::makeValueNode ("triggerMode", 0),
          Node::makeValueNode ("triggerSource", 0), Node::makeValueNode ("length", 15),
          Node::makeValueNode ("speed", 0.5f), Node::makeValueNode ("smoothing", smoothing) });
}

/** Whether a module is in the chain; numbers without a module are not. */
bool isVisible (const Node& document, int module)
{
    // The range is tested first, as the number comes from the document and serves as an index: -1
    // or 11 gives false without a look into moduleNames.
    return juce::isPositiveAndBelow (module, numModules) &&
           document.getBoolProperty (moduleNames[module] + juce::String ("/VISIBLE"));
}

// A hidden module is also switched off, whatever "on" says.
void setVisible (const Node& module, bool visible, bool on)
{
    set (module, { { "VISIBLE", visible }, { "on", visible && on } });
}

/** Brings the order of the chain into a sound form: every module once, the visible ones first. */
void tidyModuleSlots (const Node& document)
{
    // Three passes collect the order, and add drops repeats. If the chain is Volume, Volume,
    // Filter and only Time and Volume are visible, the first pass gives 5, the second adds 0, and
    // the third adds the rest from 1 to 10.
    std::vector<int> order;

    const auto add = [&] (int module) {
        if (std::find (order.begin(), order.end(), module) == order.end())
            order.push_back (module);
    };

    const auto slots = document.getMember ("moduleSlots");

    // The number is read before the slot is known to exist, so the test of validity keeps absent
    // slots out.
    for (int i = 0; i < numModules; ++i)
        if (const auto module = slots.childAt (i).getIntProperty();
            slots.childAt (i).node.isValid() && isVisible (document, module))
            add (module);

    for (const auto module : { 0, 1, 2, 3, 5, 7, 8, 9, 10 })
        if (isVisible (document, module))
            add (module);

    // This pass brings the order to exactly numModules entries, on which the indexing below
    // relies. isVisible has kept out numbers beyond the range.
    for (int module = 0; module < numModules; ++module)
        add (module);

    // Slots that exist are rewritten in place, and missing ones are appended at the end.
    for (int i = 0; i < numModules; ++i)
        if (const auto slot = slots.childAt (i); slot.node.isValid())
            slot.setProperty ({}, order[size_t (i)]);
        else
            slots.insertChild (-1, Node::makeValueNode ({}, order[size_t (i)]));
}

/** A selection must be visible: where it is not, the first visible module gets it. */
void selectVisibleModule (const Node& document)
{
    const auto selection = document.getMember ("selectedSection");

    if (isVisible (document, selection.getIntProperty ("modrixId")))
        return;

    // The first is the one with the lowest number, not the first in the chain. If no module is
    // visible, the selection stays as it was.
    for (int module = 0; module < numModules; ++module)
        if (isVisible (document, module))
        {
            set (selection, { { "modrixId", module }, { "localSectionIndex", 0 } });
            return;
        }
}

/** Whether a band of the Filter module can be heard. */
bool isFilterBandInUse (const Node& filter, int index)
{
    const auto band = filter.getMember ("bands").childAt (index);
    const auto mix = band.getFloatProperty ("mix");

    // A mix of 0 leaves only the dry signal. The outer bands are also empty when their split
    // frequency lies at its end of the range; the middle band has no such case.
    if (mix == 0.0f ||
        (index == 0 && filter.getFloatProperty ("split/lowFrequencyParameter") == 0.0f) ||
        (index == 2 && filter.getFloatProperty ("split/highFrequencyParameter") == 1.0f))
        return false;

    // Low-pass filters let everything pass at the top, high-pass filters at the bottom
    const auto type = band.getIntProperty ("typeWithoutBypass");
    // Type 3 is open at 1, type 7 at -1; types from 10 up have no open position.
    const auto openCutoff = type <= 4 ? 1.0f : type <= 9 ? -1.0f : noLevel;

    // One departure from neutral is enough. A low-pass band with full mix, centred stereo offset,
    // no active follower, cutoff constant at 1 and resonance constant at -1 changes nothing, so it
    // is not in use.
    return mix != 1.0f || band.getFloatProperty ("stereoOffset") != 0.5f ||
           band.getBoolProperty ("cutoff/envelopeFollower/active") ||
           band.getBoolProperty ("resonance/envelopeFollower/active") ||
           getConstantLevel (band.getMember ("cutoff/lfo/wave")) != openCutoff ||
           getConstantLevel (band.getMember ("resonance/lfo/wave")) != -1.0f;
}

constexpr int firstLiquidType = 20; // of the Filter module

// The type comes as an argument because the caller has already reset the one in filterBand.
void copyToLiquid (const Node& filterBand, int filterType, const Node& liquidBand)
{
    for (const auto* member : { "mix", "stereoOffset" })
        liquidBand.setMember (member, copy (filterBand.getMember (member)));

    liquidBand.setMember ("centre", copy (filterBand.getMember ("cutoff")));
    liquidBand.setMember ("feedback", copy (filterBand.getMember ("resonance")));
    // Type 20 becomes 1 and type 23 becomes 4.
    liquidBand.setProperty ("typeWithBypass", filterType - firstLiquidType + 1);
}

/** Nothing is left of Filter: Liquid, which stands behind it, takes its place. */
void retireFilter (const Node& document, int filterSlot)
{
    setVisible (document.getMember ("filter"), false, false);

    const auto slots = document.getMember ("moduleSlots");
    slots.insertChild (-1, slots.childAt (filterSlot).node);

    // The selection must not stay on a module that is now hidden. The index within the section
    // starts again at 0, as the old one was counted in Filter.
    if (const auto selection = document.getMember ("selectedSection");
        selection.getIntProperty ("modrixId") == int (ModrixId::Filter))
        set (selection, { { "modrixId", int (ModrixId::Liquid) }, { "localSectionIndex", 0 } });
}
} // namespace

// Does nothing unless Crush is visible and Drive is not, so a Drive in use keeps its settings.
// Otherwise all bands of Drive are rewritten, but it appears only if at least one band had a
// modulo in use.
void moveCrushModuloToDrive (const ValueTreeAccessor& document)
{
    const auto crush = document.getMember ("crush");
    const auto drive = document.getMember ("drive");

    if (! crush.getBoolProperty ("VISIBLE") || drive.getBoolProperty ("VISIBLE"))
        return;

    auto isMoved = false;

    for (int i = 0; i < numBands; ++i)
    {
        const auto from = crush.getMember ("bands").childAt (i);
        const auto to = drive.getMember ("bands").childAt (i);
        const auto modulo = from.getMember ("modulo");
        const auto offset = from.getFloatProperty ("moduloDcOffset");

        // A modulo is idle when its offset is 0, its follower is off and its wave stays at -1. Any
        // one difference moves the band.
        if (offset > 0 || modulo.getBoolProperty ("envelopeFollower/active") ||
            getConstantLevel (modulo.getMember ("lfo/wave")) != -1.0f)
        {
            to.setMember ("drive", copy (modulo));
            set (to, { { "style", 9 },
                       { "push", offset },
                       { "accent", 1.0 },
                       { "mix", from.getFloatProperty ("mix") } });
            isMoved = true;
        }
        else // the module appears in this band too: it must not be heard there
        {
            const auto section = to.getMember ("drive");
            // The single point holds the wave at -1, the level that counts as idle in the test
            // above.
            section.setMember ("lfo", makeLfo (0.4f, { makeWavePoint (0, -1.0f, 3) }));
            section.setMember ("envelopeFollower", DefaultStates::envelopeFollower());
            set (to, { { "drive/linkLfos", true },
                       { "style", 0 },
                       { "push", 0.0 },
                       { "accent", 0.5 },
                       { "mix", 1.0 } });
        }

        set (to, { { "grip", 0.0 }, { "tone", 0.5 }, { "inputGain", 0.5 }, { "outputGain", 0.5 } });
    }

    // No modulo was in use: Drive stays hidden and the chain unchanged.
    if (! isMoved)
        return;

    set (drive, { { "VISIBLE", true }, { "on", crush.getBoolProperty ("on") } });
    drive.setMember ("split", copy (crush.getMember ("split")));

    // The last module may fall out and Drive stand there twice: version "44" sorts that out
    auto slots = document.getMember ("moduleSlots").node;

    if (const auto slot = findSlot ({ slots }, ModrixId::Crush); slot >= 0)
    {
        // Drive takes the place of Crush and pushes it back by one; removing the last slot keeps
        // the length. Pan, Crush, Volume becomes Pan, Drive, Crush.
        slots.addChild (makeSlot (ModrixId::Drive), slot, nullptr);
        slots.removeChild (slots.getNumChildren() - 1, nullptr);
    }
}

// Dynamics is added to the document in any case, but is visible only if Volume was and at least
// one of its bands had an active follower.
void moveVolumeEnvelopesToDynamics (const ValueTreeAccessor& document)
{
    const auto volume = document.getMember ("volume");
    const auto volumeBands = volume.find ("bands/*");
    const auto isVisible = volume.getBoolProperty ("VISIBLE");
    const auto isMoved =
        isVisible && std::any_of (volumeBands.begin(), volumeBands.end(), [] (const auto& band) {
            return band.getBoolProperty ("volume/envelopeFollower/active");
        });

    std::vector<juce::ValueTree> bands;

    for (int i = 0; i < numBands; ++i)
    {
        // When something moves, bands with an inactive follower are copied too, and are told apart
        // by their mix below.
        const Node envelope { isMoved ? copy (volume.getMember ("bands").childAt (i).getMember (
                                            "volume/envelopeFollower"))
                                      : DefaultStates::envelopeFollower() };
        if (! isMoved)
            set (envelope, { { "active", true },
                             { "threshold", 0.5 },
                             { "autoRelease", true },
                             { "knee", 0.0 },
                             { "offset", 0.0 },
                             { "makeup", 0.5 },
                             { "autoMakeup", true } });

        // Dynamics has no switch for its followers: a band without one lets the dry signal pass
        const auto isActive = envelope.getBoolProperty ("active");
        // This must follow the reading of isActive, or each band would get a mix of 1.
        envelope.setProperty ("active", true);

        bands.push_back (Node::makeNode ("DynamicsBandState", {},
                                         { Node::makeValueNode ("mix", isActive ? 1.0f : 0.0f),
                                           Node::makeNode ("SectionEnvState", "dynamics",
                                                           { Node::makeValueNode ("linkLfos", true),
                                                             makeLfo (0.0f), envelope.node }) }));
    }

    const Node dynamics { DefaultStates::module ("DynamicsState", "dynamics", 1) };
    set (dynamics, { { "VISIBLE", isMoved }, { "on", isMoved && volume.getBoolProperty ("on") } });
    dynamics.insertChild (-1, Node::makeNode (StoredNames::listType, "bands", bands));

    // Volume's split is taken over even if no follower moves.
    if (isVisible)
        dynamics.setMember ("split", copy (volume.getMember ("split")));

    document.insertChild (-1, dynamics.node);

    if (! isMoved)
        return;

    const auto slots = document.getMember ("moduleSlots");

    // Dynamics goes right behind Volume, and the chain grows by one. If Volume has no slot, none
    // is added here; tidyModuleSlots later places a visible Dynamics that is missing.
    if (const auto slot = findSlot (slots, ModrixId::Volume); slot >= 0)
        slots.insertChild (slot + 1, makeSlot (ModrixId::Dynamics));

    // Volume goes when its followers were all it did
    if (std::all_of (volumeBands.begin(), volumeBands.end(), [] (const auto& band) {
            return band.getFloatProperty ("gain") == 0.5f &&
                   getConstantLevel (band.getMember ("volume/lfo/wave"), 1.0f) == 1.0f;
        }))
        volume.setProperty ("VISIBLE", false);
}

// Bands are judged one by one, so Filter and Liquid can share the work. With the types 20, 3 and
// 22, all in use, Liquid gets its types 1 and 3 in the outer bands and Filter keeps the middle
// one.
void moveFilterBandsToLiquid (const ValueTreeAccessor& document)
{
    selectVisibleModule (document);
    // From here on the chain holds each of the eleven modules, so the search for Filter below
    // cannot fail.
    tidyModuleSlots (document);

    const auto filter = document.getMember ("filter");
    const auto filterIsVisible = filter.getBoolProperty ("VISIBLE");
    std::vector<juce::ValueTree> liquidBands;
    auto isMoved = false, isKept = false;

    for (int i = 0; i < numBands; ++i)
    {
        const auto filterBand = filter.getMember ("bands").childAt (i);
        const Node liquidBand { DefaultStates::liquidBand() };
        // The list shares its data with liquidBand, so what copyToLiquid writes later also shows
        // up here.
        liquidBands.push_back (liquidBand.node);

        const auto type = filterBand.getIntProperty ("typeWithoutBypass");

        // Types from 20 up leave Filter even where the band is idle or the module hidden; the old
        // value lives on in type.
        if (type >= firstLiquidType)
            filterBand.setProperty ("typeWithoutBypass", 0);

        if (! filterIsVisible || ! isFilterBandInUse (filter, i))
            continue;

        if (type < firstLiquidType)
        {
            // One band that stays is enough to keep Filter from being retired.
            isKept = true;
            continue;
        }

        copyToLiquid (filterBand, type, liquidBand);
        // Filter's band falls back to its default, so that the moved settings do not apply twice.
        filter.getMember ("bands").setChildAt (i, DefaultStates::filterBand());
        isMoved = true;
    }

    const Node liquid { DefaultStates::module ("LiquidState", "liquid", 2) };
    liquid.insertChild (-1, Node::makeNode (StoredNames::listType, "bands", liquidBands));
    document.insertChild (-1, liquid.node);

    const auto slots = document.getMember ("moduleSlots");

    if (! isMoved)
    {
        // With nothing to move, Liquid goes behind the eleven modules that tidyModuleSlots has put
        // in order.
        slots.insertChild (numModules, makeSlot (ModrixId::Liquid));
        return;
    }

    setVisible (liquid, true, filter.getBoolProperty ("on"));

    for (const auto* member : { "split", "selectedWaveGroup", "linkLfosInSections" })
        liquid.setMember (member, copy (filter.getMember (member)));

    const auto filterSlot = findSlot (slots, ModrixId::Filter);
    // Inserting behind Filter leaves filterSlot valid for retireFilter.
    slots.insertChild (filterSlot + 1, makeSlot (ModrixId::Liquid));

    if (! isKept)
        retireFilter (document, filterSlot);
}
