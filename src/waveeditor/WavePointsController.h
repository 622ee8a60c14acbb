#pragma once

#include "styles/TimerSlaves.h"
#include "waveeditor/WaveControl.h"
#include "waveeditor/edits/WaveEdits.h"

/** What the wave editor does with single points: which one the mouse is on, where on the curve a
    new one would go, the click that hardens or softens one, its menu and its tip. The points that
    it knows follow its own edits, and are null once anything else has taken them from the wave. */
struct WavePointsController : private TimerSlave
{
    explicit WavePointsController (WaveControl&);

    /** No position: nothing is hovered. */
    void updateHover (std::optional<juce::Point<int>>);
    void showPointInfo();
    void showPointMenu (juce::Point<int>);

    /** The new point is the hovered one. */
    void addPoint (const WavePoint&, const juce::MouseEvent&);
    void movePoint (SharedWavePoint, const PointMove&);

    /** The click on the hovered point waits a little: a double click may follow, which deletes. */
    void postponeClick (const juce::MouseEvent&);
    void commitClick();
    void doubleClick (const juce::MouseEvent&);

    /** As it is drawn, with a click that is waiting. */
    int getShownFactor (const SharedWavePoint&) const;

    void dropVanishedPoints();
    void forgetAll();

    SharedWavePoint hovered, withMenu;
    std::optional<WavePoint> candidate;

    WaveControl::ValueText xToText, yToText;
    juce::String yLabel;

private:
    void tick() override;
    SharedWavePoint findPoint (juce::Point<int>) const;
    std::optional<WavePoint> findCandidate (juce::Point<int>);
    void setFactor (const SharedWavePoint&, int factor);
    bool isInWave (const SharedWavePoint&) const;

    WaveControl& control;

    SharedWavePoint clicked;
    int clickedFactor = 0;
    juce::Time clickTime, insertionTime;

    std::shared_ptr<const WaveStateModel::Data> sampledData;
    std::vector<float> samples;
};
