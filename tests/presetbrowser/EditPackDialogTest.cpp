/*
 * Tests how packs are added and edited, and which picture files are accepted on the way. Pictures
 * are encoded in memory, written to a file that the file chooser then returns, and followed
 * through the dialog into the download store and the pack's row. The last two tests leave the
 * dialog out: one gives stored files straight to a PackImage, the other damages files byte by byte
 * and loads them.
 */
#include "presetbrowser/EditPackDialog.h"

#include "presetbrowser/BrowserFixture.h"
#include "presetbrowser/PackImage.h"
#include "presetbrowser/PictureFile.h"
#include "resources/DownloadStore.h"
#include "ui/controls/EditorControl.h"

namespace
{
// The left half is filled with a colour whose green is 0x84 and the right half stays black, so one
// pixel on the left tells whether the picture was decoded. The format is an rvalue reference so
// that callers can pass a temporary.
juce::MemoryBlock encode (juce::ImageFileFormat&& format, int width, int height)
{
    juce::Image image (juce::Image::RGB, width, height, true);
    image.clear ({ width / 2, height }, juce::Colour (0xff008484));

    juce::MemoryOutputStream bytes;
    format.writeImageToStream (image, bytes);
    return bytes.getMemoryBlock();
}

struct PackDialogs : BrowserFixture
{
    // The menu offers the pack commands to administrators only.
    PackDialogs() { presets.isAdministrator = true; }

    EditPackDialog& edit()
    {
        EXPECT_TRUE (chooseFromMainMenu ("Edit Pack: Color@New"));
        return find<EditPackDialog>();
    }

    void choosePicture (const juce::MemoryBlock& contents)
    {
        // The name has no extension, so the format can only be told from the contents.
        fileToChoose = home.folder.getChildFile ("picture");
        fileToChoose.replaceWithData (contents.getData(), contents.getSize());
        pressButton ("Set");
    }
};
} // namespace

TEST_F (PackDialogs, addEachNameOnce)
{
    // A repeated name gives an error, a blank one is dropped without a message, and a different
    // case makes a different pack. Of the four attempts two packs remain.
    const char* const names[][2] = {
        { "Color@New", "" }, { "Color@New", "ERROR" }, { "  ", "" }, { "color@new", "" }
    };

    for (const auto& [name, message] : names)
    {
        chooseFromMainMenu ("Add New Pack");
        savePicture (*editor, "browser-add-pack");
        answer (name, "OK");
        EXPECT_EQ (dismissMessages(), message);
    }

    EXPECT_EQ (controller.getPackNames().joinIntoString (","), "Color@New,color@new");
}

TEST_F (PackDialogs, editTeaserAndPicture)
{
    controller.addPack ("Color@New");
    auto& dialog = edit();
    savePicture (*editor, "browser-edit-pack-empty");
    EXPECT_FALSE (dialog.buttons.back()->isEnabled());

    user.click (dialog.teaser);
    // The "#" is not accepted by the field, and the return key starts a new line: the teaser is
    // stored as "Warm\nsounds."
    user.type ("Warm#");
    user.pressKey (juce::KeyPress (juce::KeyPress::returnKey));
    user.type ("sounds.");
    choosePicture (encode (juce::JPEGImageFormat(), 156, 100));
    const auto hash = dialog.image.getHash();
    savePicture (*editor, "browser-edit-pack");

    const auto png = encode (juce::PNGImageFormat(), 156, 100);
    // One pixel too wide is already refused. The PNG cut to 60 bytes still has its complete
    // header, which ends at byte 33, so its size can be read but its pixels cannot.
    const std::pair<juce::MemoryBlock, const char*> refused[] = {
        { encode (juce::JPEGImageFormat(), 157, 100), "IMAGE SIZE IS WRONG." },
        { encode (juce::PNGImageFormat(), 5000, 100), "IMAGE SIZE IS WRONG." },
        { { png.getData(), 60 }, "IMAGE IS BROKEN." },
        { { "no picture", 10 }, "IMAGE IS BROKEN." },
    };

    for (const auto& [contents, message] : refused)
    {
        choosePicture (contents);
        EXPECT_EQ (dismissMessages(), message);
    }

    pressButton ("Save");
    EXPECT_EQ (controller.getPackInfo ("Color@New").teaser, "Warm\nsounds.");
    // The refused pictures have left the accepted one in place.
    EXPECT_EQ (controller.getPackInfo ("Color@New").imageHash, hash);

    juce::FileInputStream stored (getDownloadCacheFile (presets.folder, hash));
    // The chosen picture was a JPEG, but what is stored is a PNG.
    EXPECT_TRUE (stored.openedOk() && juce::PNGImageFormat().canUnderstand (stored));

    // Deleting takes effect only with "Save". After "Cancel" the second round still finds the
    // hash, and after "Save" it is gone.
    for (const auto* button : { "Cancel", "Save" })
    {
        EXPECT_EQ (edit().image.getHash(), hash);
        pressButton ("Delete");
        pressButton (button);
    }

    EXPECT_EQ (controller.getPackInfo ("Color@New").imageHash, "");
}

TEST_F (PackDialogs, decodeOnlyPicturesOfASensibleSize)
{
    const auto jpeg = encode (juce::JPEGImageFormat(), 300, 200);
    const std::pair<juce::MemoryBlock, bool> pictures[] = {
        { encode (juce::PNGImageFormat(), 300, 200), true },
        { jpeg, true },
        { encode (juce::PNGImageFormat(), 3, 5000), false },
        { encode (juce::JPEGImageFormat(), 5000, 3), false },
        { {}, false },
        { { jpeg.getData(), 100 }, false },
    };

    PackImage image (ui(), presets.folder);
    image.setSize (130, 83);

    for (const auto& [contents, isShown] : pictures)
    {
        image.setHash (storeInDownloadCache (contents, presets.folder));
        // Dividing by 8 leaves room for the losses of JPEG: 0x84 / 8 and 0x80 / 8 are both 16, as
        // is any green from 128 to 135. A black or empty pixel gives 0.
        EXPECT_EQ (takePicture (image).getPixelAt (5, 5).getGreen() / 8 == 0x80 / 8, isShown);
        // A picture that cannot be shown also leaves no hash behind.
        EXPECT_EQ (image.getHash().isNotEmpty(), isShown) << contents.getSize();
    }

    // A path is no hash, and is not kept as one.
    image.setHash ("../presets");
    EXPECT_EQ (image.getHash(), "");
}

TEST (PictureFiles, surviveDamageAnywhere)
{
    // There is no editor fixture here, so JUCE has to be started for this test alone.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const juce::TemporaryFile temporary;

    for (const auto& whole :
         { encode (juce::PNGImageFormat(), 24, 16), encode (juce::JPEGImageFormat(), 24, 16) })
    {
        size_t numRefused = 0;

        // Inverts one byte per round in a fresh copy, so each file has exactly one damaged byte.
        // The pictures are small because every byte costs a file and a loading attempt.
        for (size_t i = 0; i < whole.getSize(); ++i)
        {
            auto damaged = whole;
            damaged[i] = char (~damaged[i]);
            // appendData adds to what is there, so the file of the round before has to go first.
            temporary.getFile().deleteFile();
            temporary.getFile().appendData (damaged.getData(), damaged.getSize());
            numRefused += loadPicture (temporary.getFile()).image.isValid() ? 0u : 1u;
        }

        // Some damage goes unnoticed by a decoder, so only a minimum of refusals is asked for. It
        // also shows that the damaged bytes were really read.
        EXPECT_GT (numRefused, 20u);
    }
}
