#pragma once

#include "ui/Pointer.h"

/** Stands still unless the driver or the code under test moves it. */
struct TestPointer : Pointer
{
    juce::Point<float> getPosition() const override { return position; }
    void moveTo (juce::Point<float> newPosition) override { position = newPosition; }
    void hide (juce::Component&) override { isHidden = true; }
    void show (juce::Component&, const juce::MouseCursor&) override { isHidden = false; }
    juce::Rectangle<int> getDisplayArea (juce::Point<int>) const override { return { 2000, 1400 }; }
    juce::Time getTime() const override { return time + clockCorrection; }

    juce::Point<float> position;
    bool isHidden = false;

    // Ahead of the real clock, of which JUCE takes the later one for the events that it makes up
    juce::Time time = juce::Time::getCurrentTime() + juce::RelativeTime::days (1);
    juce::RelativeTime clockCorrection; // of the system's clock: the events know nothing of it
};

/** A point on the screen: the centre of a component, or a point in it. */
struct Spot
{
    Spot (const juce::Component& c) : Spot (c, c.getWidth() / 2, c.getHeight() / 2) {}
    Spot (const juce::Component& c, int x, int y)
        : onScreen (c.localPointToGlobal (juce::Point { x, y }.toFloat()))
    {
    }

    juce::Point<float> onScreen;
};

/** The user of a test. Its events enter JUCE where those of a real window do, so that hit tests,
    mouse listeners, double clicks, the focus and modal components all work as in a host. After each
    event the posted messages are delivered. Its clock is its own: a slow machine changes nothing.
 */
struct UiDriver
{
    using Keys = juce::ModifierKeys;
    static constexpr int shift = Keys::shiftModifier, ctrl = Keys::ctrlModifier,
                         alt = Keys::altModifier, left = Keys::leftButtonModifier,
                         right = Keys::rightButtonModifier;

    UiDriver();
    ~UiDriver();

    /** Puts a component into the driver's window, which doesn't own it. */
    void show (juce::Component&);

    /** These keys are down from now on. */
    void hold (int keys);

    /** Both drag while a button is down; moveBy starts where the program has put the pointer. */
    void moveTo (Spot);
    void moveBy (int x, int y);
    void leave();

    void press (Spot, int button = left);
    void release();
    void click (Spot, int button = left);
    void doubleClick (Spot);

    /** Presses, moves one pixel, which begins the drag of a slider, moves so far and releases. */
    void drag (Spot, int x, int y);

    void wheel (Spot, float deltaY);

    /** To the component that has the focus. True if somebody has used the key. */
    bool pressKey (const juce::KeyPress&);
    void type (const juce::String&);

    /** The texts of the items of the open menus; a ticked one begins with "*". */
    juce::StringArray getMenuItems();
    /** Chooses an item, or opens its sub-menu. False if there is none, or it is disabled. */
    bool chooseMenuItem (const juce::String& text);

    /** Lets time pass for the events; timers go by the real clock. */
    void wait (int milliseconds)
    {
        pointer.time += juce::RelativeTime::milliseconds (milliseconds);
    }

    /** Delivers what has been posted to the message thread, and what that posts. */
    static void deliverMessages();

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    TestPointer pointer;

private:
    void sendMouseEvent();
    void pressAgain (int button);
    juce::ComponentPeer& getPeer();

    std::unique_ptr<juce::Component> window;
    Keys modifiers;
};

/** The components of a type below a parent, parents first, that are showing and accepted. */
template <typename T>
std::vector<T*> findAll (juce::Component& parent, std::function<bool (T&)> accepts = {})
{
    std::vector<T*> all;

    for (auto* child : parent.getChildren())
    {
        if (! child->isVisible())
            continue;

        if (auto* match = dynamic_cast<T*> (child); match && (! accepts || accepts (*match)))
            all.push_back (match);

        const auto below = findAll<T> (*child, accepts);
        all.insert (all.end(), below.begin(), below.end());
    }

    return all;
}

juce::Image takePicture (juce::Component&, float scale = 1);

/** Paints the component, and saves that as name.png if TREMLOX_PICTURES names a folder. */
void savePicture (juce::Component&, const juce::String& name, float scale = 1);
