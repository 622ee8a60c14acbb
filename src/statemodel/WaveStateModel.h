#pragma once

#include "statemodel/StateModel.h"
#include "statemodel/TypeDescriptor.h"
#include "statemodel/WaveBreakpoints.h"

#include <array>
#include <map>

/** A point of a wave. */
struct WavePoint
{
    static constexpr int maxX = 8192; // the end of the cycle
    static constexpr int soft = 1, medium = 2, hard = 3, maxFactor = hard;

    bool operator== (const WavePoint& other) const
    {
        return x == other.x && y == other.y && factor == other.factor;
    }

    /** The nearest point that a wave can hold, for points that come from outside. */
    WavePoint limited() const;

    static void describe (ClassDescriptorBuilder<WavePoint>& type);

    int x = 0;
    float y = 0;    // -1 to 1
    int factor = 1; // how sharply the curve turns: 3 makes a corner through the point
};

/** What the wave editor has selected. It travels with the points, so that both change together. */
struct WaveSelectionData
{
    using Corner = std::array<float, 2>;   // x and y, as a point has them
    using Corners = std::array<Corner, 4>; // clockwise from the top left

    bool contains (const WavePoint* point) const;

    /** Gives the point the lowest number that is free. */
    void add (const WavePoint* point);
    /** The new point takes over the number; null only removes the old one. */
    void replacePoint (const WavePoint* oldPoint, const WavePoint* newPoint);
    /** Gives the numbers of the points that aren't selected out again, rising along the wave. */
    void renumber (const std::vector<std::shared_ptr<const WavePoint>>& points);

    std::map<const WavePoint*, int> numbers; // of all points: the order of those with the same x
    std::vector<const WavePoint*> selected;

    // The selected points as they were selected, and the box around them. Every step of a drag
    // maps these into the corners, so that no rounding adds up.
    std::vector<WavePoint> bases;
    Corner lowest {}, highest {};
    Corners corners {};
};

/** A wave: the points of the curve that an LFO plays. Neither a point nor the data as a whole is
    ever changed in place, so that every thread and the undo log can hold on to what they have. A
    point is known by its address; a changed point is a new one. */
struct WaveStateModel : StateModel
{
    using Points = std::vector<std::shared_ptr<const WavePoint>>;

    struct Data : Deletable
    {
        Points points; // by x, except after sortPoints
        std::shared_ptr<const WaveSelectionData> selection;
    };

    static constexpr int maxPoints = WaveBreakpoints::maxPoints; // further ones are not played

    WaveStateModel();
    explicit WaveStateModel (std::shared_ptr<const Data> initial);

    const Points& getPoints() const { return data->points; }
    /** Takes over the points, sorted by x, with the selection as it is. */
    void setPoints (Points points, StateUpdateContext context = {});
    /** From plain values that may come from outside. */
    void setPoints (const std::vector<WavePoint>& points, StateUpdateContext context = {});
    void setData (std::shared_ptr<const Data> newData, StateUpdateContext context = {});

    // Each returns what the point is now
    std::vector<const WavePoint*> changePoints (const std::vector<const WavePoint*>& points,
                                                const std::vector<WavePoint>& newValues,
                                                StateUpdateContext context = {});
    const WavePoint* addPoint (const WavePoint& value, StateUpdateContext context = {});

    void sortPoints (const std::function<bool (const WavePoint&, const WavePoint&)>& isBefore,
                     StateUpdateContext context = {});
    void clear (StateUpdateContext context = {});
    /** Null selects nothing. */
    void setSelection (std::shared_ptr<const WaveSelectionData> selection);

    /** Whether both draw the same curve, up to rounding. */
    bool hasSamePoints (const WaveStateModel& other) const;
    bool isNotFlat() const;

    /** The curve of one cycle, which runs on into the next. */
    WaveBreakpoints renderBreakpoints() const;
    /** Where the curve leaves the floor: the last sharp corner of each stretch of points there. */
    void collectFloorPoints (std::vector<int>& positions) const;
    /** A wave that spans these values; null when this one is flat or spans as much already. */
    std::unique_ptr<WaveStateModel> createScaled (float low, float high) const;
    /** The same for the values that another wave spans. */
    std::unique_ptr<WaveStateModel> createScaledLike (const WaveStateModel& other) const;

    void setFrom (const StateModel& source, StateUpdateContext context = {}) override;
    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override;
    void apply (const StateUpdateValue& value, StateUpdateContext context = {}) override;
    StateUpdateValue getUpdateValue() const override { return data; }
    /** The same points, and the same of them selected within the same corners. */
    bool holds (const StateUpdateValue& value) const override;
    std::unique_ptr<StateModel> clone() const override;
    const StateModelLoggingRoot* getLoggingRoot() const override;
    static const TypeDescriptor& getDescriptor();
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    std::shared_ptr<const Data> data; // never null
};

/** Reads a wave from its compressed binary form. Returns false and leaves the wave as it is when
    the stream holds none. */
bool loadWaveStateModelFromStream (WaveStateModel& wave, juce::InputStream& stream);
