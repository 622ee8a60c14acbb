#pragma once

#include "editor/EditorFixture.h"

/** Uses the editor without any plan: the same seed makes the same choices. */
struct Monkey
{
    /** Its file dialogs answer with files of this folder, whether they suit or not. */
    Monkey (EditorFixture&, const juce::File& folder, int seed);

    /** One gesture, and the editor's tick. A button may stay down until the next. */
    void act();

    /** Lets go of everything and closes the menus. */
    void rest();

private:
    void useMenu (const juce::StringArray& items);
    void useMouse();
    void useKeyboard();
    void holdKeys (int keys);
    void wander();
    Spot chooseSpot();
    bool onceIn (int times) { return random.nextInt (times) == 0; }

    EditorFixture& fixture;
    UiDriver& user { fixture.user };
    juce::Array<juce::File> files;
    juce::Random random;
    bool isDragging = false;
};
