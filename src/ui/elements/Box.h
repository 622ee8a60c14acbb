#pragma once

#include "ui/ConfigurableElement.h"

/** A container, filled with Style::back.normal inside Style::corners. Only its children take the
    mouse. */
struct Box : ConfigurableElement
{
    explicit Box (UiContext&, AttributeListSet style = {});

    void paint (juce::Graphics&) override;
    void resized() override;

protected:
    void configurationChanged() override;

private:
    juce::Path outline;
};
