#include "ui/UiDriver.h"

namespace juce
{
// What JUCE's own message loop calls; a plug-in is built without the loops that return
bool dispatchNextMessageOnSystemQueue (bool returnIfNoPendingMessages);
} // namespace juce

namespace
{
using juce::Component, juce::Point, juce::Rectangle;

#if JUCE_LINUX
/** JUCE can't open a window on a display that has never had a window manager, as those of build
    machines: it counts on names that one would have registered. They last while we stay connected.
 */
[[maybe_unused]] void* const displayConnection = [] {
    static juce::DynamicLibrary x11 ("libX11.so.6");
    const auto openDisplay = (void* (*)(const char*))x11.getFunction ("XOpenDisplay");
    const auto addName =
        (unsigned long (*) (void*, const char*, int))x11.getFunction ("XInternAtom");
    static auto* display = openDisplay != nullptr ? openDisplay (nullptr) : nullptr;

    if (display != nullptr)
        for (const auto* name :
             { "WM_PROTOCOLS", "WM_STATE", "_NET_WM_WINDOW_TYPE", "_NET_WM_STATE" })
            addName (display, name, 0);

    // JUCE also asks for windows of other runs, which may be gone by then: no reason to end this
    // one
    using ErrorHandler = int (*) (void*, void*);
    if (const auto setHandler =
            (ErrorHandler (*) (ErrorHandler))x11.getFunction ("XSetErrorHandler"))
        setHandler ([] (void*, void*) { return 0; });

    return display;
}();
#endif

/** A window that the system knows nothing of, so that neither the real mouse nor the windows of
    other tests disturb it. Whoever needs a native handle gets that of a hidden window. */
struct OffscreenPeer : juce::ComponentPeer
{
    OffscreenPeer (Component& content, int flags) : ComponentPeer (content, flags)
    {
        hidden.addToDesktop (0);
    }

    void* getNativeHandle() const override { return hidden.getWindowHandle(); }
    void setBounds (const Rectangle<int>& newBounds, bool) override { bounds = newBounds; }
    Rectangle<int> getBounds() const override { return bounds; }
    Point<float> localToGlobal (Point<float> p) override { return p + getOrigin(); }
    Point<float> globalToLocal (Point<float> p) override { return p - getOrigin(); }
    Point<float> getOrigin() const { return bounds.getPosition().toFloat(); }
    using ComponentPeer::globalToLocal, ComponentPeer::localToGlobal;

    bool contains (Point<int>, bool) const override { return true; }
    bool isFocused() const override { return true; }
    bool isMinimised() const override { return false; }
    bool isFullScreen() const override { return false; }
    bool setAlwaysOnTop (bool) override { return true; }
    OptionalBorderSize getFrameSizeIfPresent() const override { return {}; }
    juce::BorderSize<int> getFrameSize() const override { return {}; }
    juce::StringArray getAvailableRenderingEngines() override { return {}; }

    void setVisible (bool) override {}
    void setTitle (const juce::String&) override {}
    void setMinimised (bool) override {}
    void setFullScreen (bool) override {}
    void setIcon (const juce::Image&) override {}
    void toFront (bool) override {}
    void toBehind (ComponentPeer*) override {}
    void grabFocus() override {}
    void repaint (const Rectangle<int>&) override {}
    void performAnyPendingRepaintsNow() override {}
    void setAlpha (float) override {}
    void textInputRequired (Point<int>, juce::TextInputTarget&) override {}

    Component hidden;
    Rectangle<int> bounds;
};

struct OffscreenWindow : Component
{
    juce::ComponentPeer* createNewPeer (int styleFlags, void*) override
    {
        return new OffscreenPeer (*this, styleFlags);
    }
};

/** Menus close by themselves in a process that has never had the focus. */
void becomeForegroundProcess()
{
    Component window;
    window.setSize (1, 1);
    window.setVisible (true);
    window.addToDesktop (0);
    window.getPeer()->grabFocus();
}

/** Not by its role, which a disabled item doesn't have. */
bool isMenuItem (const juce::AccessibilityHandler& handler)
{
    const auto* menu = handler.getParent();
    return menu != nullptr && menu->getRole() == juce::AccessibilityRole::popupMenu;
}

std::vector<juce::AccessibilityHandler*> findMenuItems()
{
    std::vector<juce::AccessibilityHandler*> items;
    auto& desktop = juce::Desktop::getInstance();

    for (int i = 0; i < desktop.getNumComponents(); ++i)
        if (auto& window = *desktop.getComponent (i); window.isVisible())
            for (auto* row : findAll<Component> (window))
                if (auto* item = row->getAccessibilityHandler())
                    if (item->getTitle().isNotEmpty() && isMenuItem (*item))
                        items.push_back (item);

    return items;
}
} // namespace

UiDriver::UiDriver() : window (std::make_unique<OffscreenWindow>())
{
    becomeForegroundProcess();
    juce::Desktop::setMousePosition ({}); // menus watch the real pointer too: none opens here
    window->setBounds (200, 200, 2400, 1600);
    window->setVisible (true);
    window->addToDesktop (0);
}

UiDriver::~UiDriver()
{
    juce::PopupMenu::dismissAllActiveMenus();
    deliverMessages();
    Keys::currentModifiers = {};
}

void UiDriver::show (Component& content) { window->addAndMakeVisible (content); }

juce::ComponentPeer& UiDriver::getPeer() { return *window->getPeer(); }

void UiDriver::deliverMessages()
{
    for (int generation = 0; generation < 4; ++generation)
    {
        auto isThrough = false;
        juce::MessageManager::callAsync ([&isThrough] { isThrough = true; });

        while (! isThrough)
            juce::dispatchNextMessageOnSystemQueue (true);
    }
}

void UiDriver::sendMouseEvent()
{
    using Source = juce::MouseInputSource;

    const auto position = pointer.position;
    wait (10);
    Keys::currentModifiers = modifiers;
    getPeer().handleMouseEvent (Source::mouse, getPeer().globalToLocal (position), modifiers,
                                Source::defaultPressure, Source::defaultOrientation,
                                pointer.time.toMilliseconds());
    deliverMessages();

    // The system tells of a jump of the pointer as of any other movement
    if (pointer.position != position)
        sendMouseEvent();
}

void UiDriver::hold (int keys)
{
    Keys::currentModifiers = modifiers = modifiers.withOnlyMouseButtons().withFlags (keys);
}

void UiDriver::moveTo (Spot spot)
{
    pointer.position = spot.onScreen;
    sendMouseEvent();
}

void UiDriver::moveBy (int x, int y)
{
    pointer.position += Point { x, y }.toFloat();
    sendMouseEvent();
}

void UiDriver::leave() { moveTo ({ *window, -50, -50 }); }

void UiDriver::press (Spot spot, int button)
{
    wait (1000); // no double click
    moveTo (spot);
    pressAgain (button);
}

void UiDriver::pressAgain (int button)
{
    modifiers = modifiers.withFlags (button);
    sendMouseEvent();
}

void UiDriver::release()
{
    modifiers = modifiers.withoutMouseButtons();
    sendMouseEvent();
}

void UiDriver::click (Spot spot, int button)
{
    press (spot, button);
    release();
}

void UiDriver::doubleClick (Spot spot)
{
    click (spot);
    pressAgain (left);
    release();
}

void UiDriver::drag (Spot spot, int x, int y)
{
    press (spot);
    moveBy (juce::jlimit (-1, 1, x), juce::jlimit (-1, 1, y));
    moveBy (x, y);
    release();
}

void UiDriver::wheel (Spot spot, float deltaY)
{
    moveTo (spot);
    Keys::currentModifiers = modifiers;
    getPeer().handleMouseWheel (juce::MouseInputSource::mouse,
                                getPeer().globalToLocal (pointer.position),
                                pointer.time.toMilliseconds(), { 0, deltaY, false, false, false });
    deliverMessages();
}

bool UiDriver::pressKey (const juce::KeyPress& key)
{
    const auto isUsed = getPeer().handleKeyPress (key);
    deliverMessages();
    return isUsed;
}

void UiDriver::type (const juce::String& text)
{
    for (const auto character : text)
        pressKey ({ int (character), {}, character });
}

juce::StringArray UiDriver::getMenuItems()
{
    juce::StringArray texts;

    for (auto* item : findMenuItems())
        texts.add ((item->getCurrentState().isChecked() ? "*" : "") + item->getTitle());

    return texts;
}

bool UiDriver::chooseMenuItem (const juce::String& text)
{
    auto items = findMenuItems();
    std::reverse (items.begin(), items.end()); // an open submenu comes first

    for (auto* item : items)
    {
        const auto opensMenu = item->getCurrentState().isExpandable();

        if (item->getTitle() == text &&
            item->getActions().invoke (juce::AccessibilityActionType::press))
        {
            if (! opensMenu) // a timer would close it, as the real mouse is elsewhere
                deliverMessages();
            return true;
        }
    }

    return false;
}

juce::Image takePicture (Component& component, float scale)
{
    return component.createComponentSnapshot (component.getLocalBounds(), true, scale);
}

void savePicture (Component& component, const juce::String& name, float scale)
{
    const auto picture = takePicture (component, scale);
    const auto folder = juce::SystemStats::getEnvironmentVariable ("TREMLOX_PICTURES", {});

    if (folder.isEmpty())
        return;

    const auto file =
        juce::File::getCurrentWorkingDirectory().getChildFile (folder).getChildFile (name + ".png");
    file.deleteFile();
    file.create();

    juce::FileOutputStream stream (file);
    juce::PNGImageFormat().writeImageToStream (picture, stream);
}
