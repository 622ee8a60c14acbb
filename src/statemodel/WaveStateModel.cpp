/*
 * Edits, stores and evaluates a wave that is held as one shared snapshot of points and selection.
 * An edit copies the list of point pointers, changes the copy and passes a new snapshot to
 * setData, while apply swaps an arriving snapshot in and notifies. Edits of points end in
 * setPoints, which restores the order by x that rendering relies on; sortPoints goes around it to
 * keep another order. Points are looked up by address, so an edit must keep the pointers of the
 * points it doesn't change. Stored waves come in as plain values, which are limited before they
 * become points.
 */
#include "statemodel/WaveStateModel.h"

#include "statemodel/DescribeClass.h"

#include "statemodel/StoredTree.h"

#include <algorithm>
#include <cmath>

namespace
{
/** A wave is stored as a record with one member, the sequence of its points. */
struct WaveDescriptor final : TypeDescriptor
{
    WaveDescriptor() : TypeDescriptor ("WaveStateModel") {}

    void encode (const void* model, juce::ValueTree& node) const override
    {
        juce::ValueTree sequence (StoredNames::listType);
        sequence.setProperty (StoredNames::id, "points", nullptr);

        for (const auto& point : getWave (model).getPoints())
        {
            juce::ValueTree child (pointType.typeName);
            pointType.encode (point.get(), child);
            sequence.appendChild (child, nullptr);
        }

        node.appendChild (sequence, nullptr);
    }

    void decode (const juce::ValueTree& node, void* model,
                 juce::StringArray& messages) const override
    {
        if (! fits (node, messages))
            return;

        const auto sequence = node.getChildWithProperty (StoredNames::id, "points");

        if (! sequence.isValid())
        {
            messages.add (typeName + " expects field points");
            return;
        }

        // Children beyond maxPoints are dropped here, so a long sequence can't make the wave grow
        // past what is played.
        std::vector<WavePoint> points (
            size_t (std::min (sequence.getNumChildren(), WaveStateModel::maxPoints)));

        // A message about a point doesn't stop the loop or keep the wave from being set; whoever
        // calls decode has to look at the messages.
        for (size_t i = 0; i < points.size(); ++i)
            pointType.decode (sequence.getChild (int (i)), &points[i], messages);

        getWave (model).setPoints (points);
    }

    juce::String getShape (const juce::String& key, const juce::String& suffix) const override
    {
        return TypeDescriptor::getShape (key, suffix) + "(points:enumeration/-(" +
               pointType.getShape ({}, "-") + "))";
    }

    static WaveStateModel& getWave (const void* model)
    {
        // The pointer must have been made from a StateModel*, since a void pointer can only be
        // cast back to the type it came from. The const_cast lets encode and decode share this;
        // encode only reads through it.
        return static_cast<WaveStateModel&> (*static_cast<StateModel*> (const_cast<void*> (model)));
    }

    const ClassDescriptor& pointType = describeClass<WavePoint>();
};

// Compares addresses, so of two points with equal values it finds the one that is meant.
auto findPoint (WaveStateModel::Points& points, const WavePoint* point)
{
    return std::find_if (points.begin(), points.end(),
                         [point] (const auto& candidate) { return candidate.get() == point; });
}

/** Of at least one point. */
std::pair<float, float> getValueRange (const WaveStateModel::Points& points)
{
    // For an empty list both iterators would be the end and couldn't be read. Callers check
    // isNotFlat first, which is false without points.
    const auto [lowest, highest] = std::minmax_element (
        points.begin(), points.end(), [] (const auto& a, const auto& b) { return a->y < b->y; });
    return { (*lowest)->y, (*highest)->y };
}
} // namespace

template const ClassDescriptor& describeClass<WavePoint>();

WavePoint WavePoint::limited() const
{
    // NaN would pass through std::clamp unchanged, hence the test before it. Infinity becomes 0
    // too, not 1, whereas a y of 3 becomes 1 and a factor of 0 becomes 1.
    return { std::clamp (x, 0, maxX), std::isfinite (y) ? std::clamp (y, -1.0f, 1.0f) : 0,
             std::clamp (factor, 1, maxFactor) };
}

void WavePoint::describe (ClassDescriptorBuilder<WavePoint>& type)
{
    type.named ("Point")
        .member ("x", &WavePoint::x)
        .member ("y", &WavePoint::y)
        .member ("factor", &WavePoint::factor);
}

bool WaveSelectionData::contains (const WavePoint* point) const
{
    return std::find (selected.begin(), selected.end(), point) != selected.end();
}

void WaveSelectionData::add (const WavePoint* point)
{
    std::vector<int> used;
    for (const auto& entry : numbers)
        used.push_back (entry.second);
    std::sort (used.begin(), used.end());

    // Works only on sorted numbers: with 0, 1 and 3 in use it climbs to 2, and 3 no longer
    // matches, so 2 is given out. A number that occurs twice does no harm, as its second
    // occurrence just fails to match.
    int lowestFree = 0;
    for (auto number : used)
        if (number == lowestFree)
            ++lowestFree;

    // A point that already has a number keeps it, because emplace doesn't overwrite.
    numbers.emplace (point, lowestFree);
}

void WaveSelectionData::replacePoint (const WavePoint* oldPoint, const WavePoint* newPoint)
{
    // Without this, the erase below would remove the number that the point should keep.
    if (oldPoint == newPoint)
        return;
    if (newPoint != nullptr)
        numbers[newPoint] = numbers[oldPoint];
    numbers.erase (oldPoint);
}

void WaveSelectionData::renumber (const std::vector<std::shared_ptr<const WavePoint>>& points)
{
    // Pointers into the map stay valid while numbers[...] adds entries, since std::map doesn't
    // move its nodes. A point without a number enters with 0.
    std::vector<int*> inOrder;
    std::vector<int> sorted;

    for (const auto& point : points)
        if (! contains (point.get()))
        {
            inOrder.push_back (&numbers[point.get()]);
            sorted.push_back (*inOrder.back());
        }

    // If the unselected points have 4, 0 and 2 along the wave, they get 0, 2 and 4. The set of
    // numbers stays the same, so none collides with that of a selected point.
    std::sort (sorted.begin(), sorted.end());
    for (size_t i = 0; i < sorted.size(); ++i)
        *inOrder[i] = sorted[i];
}

WaveStateModel::WaveStateModel()
{
    // Waves made without data share this one empty snapshot, which keeps data from being null.
    static const auto emptyData = std::make_shared<const Data>();
    data = emptyData;
}

WaveStateModel::WaveStateModel (std::shared_ptr<const Data> initial) : data (std::move (initial)) {}

void WaveStateModel::setPoints (Points points, StateUpdateContext context)
{
    // Stable, so points with the same x keep their order and one that addPoint appends comes after
    // those already at its x.
    std::stable_sort (points.begin(), points.end(),
                      [] (const auto& a, const auto& b) { return a->x < b->x; });

    auto newData = std::make_shared<Data>();
    newData->points = std::move (points);
    newData->selection = data->selection;
    setData (std::move (newData), context);
}

void WaveStateModel::setPoints (const std::vector<WavePoint>& values, StateUpdateContext context)
{
    Points points;
    points.reserve (values.size());
    for (const auto& value : values)
        points.push_back (std::make_shared<const WavePoint> (value.limited()));
    // The points are all new objects, so addresses taken from the earlier ones don't match them.
    setPoints (std::move (points), context);
}

void WaveStateModel::setData (std::shared_ptr<const Data> newData, StateUpdateContext context)
{
    set (std::move (newData), context);
}

std::vector<const WavePoint*>
WaveStateModel::changePoints (const std::vector<const WavePoint*>& changed,
                              const std::vector<WavePoint>& newValues, StateUpdateContext context)
{
    // A copy of the pointers, not of the points. The sort waits until all values are replaced.
    auto points = getPoints();
    auto result = changed;

    for (size_t i = 0; i < changed.size(); ++i)
    {
        const auto place = findPoint (points, changed[i]);

        // newValues must be at least as long as changed. A point whose value stays the same, or
        // that isn't found, keeps its old address in the result.
        if (place != points.end() && ! (**place == newValues[i]))
        {
            *place = std::make_shared<const WavePoint> (newValues[i]);
            result[i] = place->get();
        }
    }

    setPoints (std::move (points), context);
    return result;
}

const WavePoint* WaveStateModel::addPoint (const WavePoint& value, StateUpdateContext context)
{
    auto points = getPoints();
    // The address can be taken before the list is moved and sorted, because only the shared
    // pointers change places.
    const auto* const added = points.emplace_back (std::make_shared<const WavePoint> (value)).get();
    setPoints (std::move (points), context);
    return added;
}

void WaveStateModel::sortPoints (
    const std::function<bool (const WavePoint&, const WavePoint&)>& isBefore,
    StateUpdateContext context)
{
    if (getPoints().empty())
        return;

    // Copies the snapshot instead of calling setPoints, which would sort by x again. The new order
    // therefore lasts only until the next call of setPoints, addPoint or changePoints.
    auto sorted = std::make_shared<Data> (*data);
    std::stable_sort (sorted->points.begin(), sorted->points.end(),
                      [&] (const auto& a, const auto& b) { return isBefore (*a, *b); });
    setData (std::move (sorted), context);
}

void WaveStateModel::clear (StateUpdateContext context)
{
    // An already empty wave without a selection causes no update. The fresh Data also drops the
    // selection, which setPoints would carry over.
    if (! getPoints().empty() || data->selection != nullptr)
        setData (std::make_shared<const Data>(), context);
}

void WaveStateModel::setSelection (std::shared_ptr<const WaveSelectionData> selection)
{
    auto newData = std::make_shared<Data> (*data);
    newData->selection = std::move (selection);

    if (receiver == nullptr)
        data = std::move (newData); // nothing that listeners hear of: the curve is the same
    else
        setData (std::move (newData));
}

bool WaveStateModel::hasSamePoints (const WaveStateModel& other) const
{
    // With both ends given, std::equal is false for different numbers of points. Only y has a
    // tolerance: 0.5 and 0.5000005 count as equal, while x and factor must match exactly.
    return std::equal (getPoints().begin(), getPoints().end(), other.getPoints().begin(),
                       other.getPoints().end(), [] (const auto& a, const auto& b) {
                           return a->x == b->x && a->factor == b->factor &&
                                  std::abs (a->y - b->y) <= 1e-6f;
                       });
}

bool WaveStateModel::isNotFlat() const
{
    // With no points the lambda never runs, so front() isn't called on an empty list and the wave
    // counts as flat.
    const auto& points = getPoints();
    return std::any_of (points.begin(), points.end(),
                        [&] (const auto& point) { return point->y != points.front()->y; });
}

WaveBreakpoints WaveStateModel::renderBreakpoints() const
{
    WaveBreakpoints breakpoints;
    for (const auto& point : getPoints())
        breakpoints.addPoint (point->x, point->y, point->factor);
    // Has to come after the last point, as it shifts the arrays and puts three repeated control
    // points at either end. Without points it does nothing.
    breakpoints.closeCycle (WavePoint::maxX);
    return breakpoints;
}

void WaveStateModel::collectFloorPoints (std::vector<int>& positions) const
{
    positions.clear();

    if (! isNotFlat())
        return;

    const auto& points = getPoints();
    // The same limit as in WaveBreakpoints::addPoint, so that only points which shape the rendered
    // curve are considered.
    const auto numPoints = std::min (points.size(), size_t (maxPoints));
    const auto isOnFloor = [] (const WavePoint& point) { return point.y < -0.9999f; };

    for (size_t i = 0; i < numPoints; ++i)
    {
        const auto& corner = *points[i];

        // The last test keeps the positions strictly rising, with one entry for corners that share
        // an x.
        if (! isOnFloor (corner) || corner.factor != WavePoint::maxFactor ||
            (! positions.empty() && positions.back() >= corner.x))
            continue;

        auto next = i; // the stretch may go on at the start of the cycle
        // Skips softer points on the floor. It ends at the latest when it comes round to the
        // corner itself, which is on the floor and sharp.
        do
            next = (next + 1) % numPoints;
        while (isOnFloor (*points[next]) && points[next]->factor != WavePoint::maxFactor);

        // A sharp corner on the floor means that the stretch goes on. With sharp corners at x 0
        // and 100 on the floor and a point at 200 above it, 0 is passed over and 100 is added.
        if (! isOnFloor (*points[next]))
            positions.push_back (corner.x);
    }
}

std::unique_ptr<WaveStateModel> WaveStateModel::createScaled (float low, float high) const
{
    if (! isNotFlat())
        return nullptr;

    const auto [bottom, top] = getValueRange (getPoints());
    const auto span = top - bottom;

    // Only the widths are compared, so a target that is merely shifted, such as 0 to 1 for a wave
    // from -1 to 0, also gives null.
    if (high == low || high - low == span)
        return nullptr;

    // From 0 to 0.5 onto -1 to 1, a y of 0.25 becomes 0.25 * 2 / 0.5 - 1 = 0. The division is
    // sound because a wave that isn't flat has a span above 0. setPoints then limits the results
    // to -1 to 1.
    std::vector<WavePoint> scaled;
    for (const auto& point : getPoints())
        scaled.push_back (
            { point->x, (point->y - bottom) * (high - low) / span + low, point->factor });

    auto wave = std::make_unique<WaveStateModel>();
    wave->setPoints (scaled);
    return wave;
}

std::unique_ptr<WaveStateModel> WaveStateModel::createScaledLike (const WaveStateModel& other) const
{
    if (! other.isNotFlat())
        return nullptr;

    const auto [low, high] = getValueRange (other.getPoints());
    return createScaled (low, high);
}

void WaveStateModel::setFrom (const StateModel& source, StateUpdateContext context)
{
    set (source.getUpdateValue(), context);
}

void WaveStateModel::applyFrom (const StateModel& source, StateUpdateContext context)
{
    apply (source.getUpdateValue(), context);
}

void WaveStateModel::apply (const StateUpdateValue& value, StateUpdateContext context)
{
    if (const auto* shared = std::get_if<std::shared_ptr<const Deletable>> (&value))
    {
        // The new snapshot is in place before the notification, so listeners read the new points.
        // The old one goes to the disposer instead of being released here. The value must hold a
        // Data, as the cast doesn't check it.
        getDisposer().disposeShared (
            std::exchange (data, std::static_pointer_cast<const Data> (*shared)));
        notify (context);
    }
}

bool WaveStateModel::holds (const StateUpdateValue& value) const
{
    const auto& other =
        static_cast<const Data&> (*std::get<std::shared_ptr<const Deletable>> (value));
    const auto isSelected = [] (const Data& wave, const auto& point) {
        return wave.selection != nullptr && wave.selection->contains (point.get());
    };

    // Corners matter only when both sides have a selection. A null selection can thus equal one
    // that selects no points.
    if (data->selection != nullptr && other.selection != nullptr &&
        data->selection->corners != other.selection->corners)
        return false;

    // Points are compared by value, but whether one is selected is looked up by address in its own
    // snapshot.
    return std::equal (data->points.begin(), data->points.end(), other.points.begin(),
                       other.points.end(), [&] (const auto& a, const auto& b) {
                           return *a == *b && isSelected (*data, a) == isSelected (other, b);
                       });
}

std::unique_ptr<StateModel> WaveStateModel::clone() const
{
    // The clone shares the snapshot; a later edit of either wave gives that one a new snapshot and
    // leaves the other's alone.
    return std::make_unique<WaveStateModel> (data);
}

const StateModelLoggingRoot* WaveStateModel::getLoggingRoot() const
{
    static constexpr StateModelLoggingRoot root { 100, true };
    return &root;
}

const TypeDescriptor& WaveStateModel::getDescriptor()
{
    static const WaveDescriptor descriptor;
    return descriptor;
}

bool loadWaveStateModelFromStream (WaveStateModel& wave, juce::InputStream& stream)
{
    // Decodes into a separate wave, because decode may set points even when it reports problems.
    // The cast gives getWave the StateModel pointer it expects.
    WaveStateModel loaded;
    juce::StringArray messages;
    WaveStateModel::getDescriptor().decode (readCompressedTree (stream),
                                            static_cast<StateModel*> (&loaded), messages);

    if (! messages.isEmpty())
        return false;

    wave.setFrom (loaded);
    return true;
}
