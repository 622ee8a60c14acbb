#pragma once

#include <memory>

namespace juce
{
class Component;
class OpenGLContext;
} // namespace juce

struct CallbackPopupMenu;
struct UiContext;

/** Lets the user draw the window with OpenGL. With some drivers that shows nothing, so it is kept
    only when the user confirms it in time. */
struct OpenGlSwitch
{
    OpenGlSwitch (juce::Component& editor, UiContext&);
    ~OpenGlSwitch();

    /** As the user has left it. */
    void restore();
    void addMenuEntry (CallbackPopupMenu&);

private:
    bool isPreferred() const;
    void enable (bool);
    void keep (bool);
    void tryOut();

    juce::Component& window;
    UiContext& ui;
    std::unique_ptr<juce::OpenGLContext> renderer;
};
