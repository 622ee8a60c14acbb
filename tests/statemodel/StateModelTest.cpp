/*
 * Checks state trees on their own, without queues or a second side: how they are stored and read
 * back, what becomes of damaged input, and how listeners and normalised positions behave. encode()
 * and decode() work through the type descriptor of a model, so they follow the member lists that
 * the describe functions declare. Decoding changes a model in place and reports problems as
 * messages, which is why the tests look at both the messages and the values left behind.
 */
#include "ToyState.h"

#include <gtest/gtest.h>

namespace
{
juce::ValueTree encode (const StateModel& model)
{
    juce::ValueTree node (model.getTypeDescriptor().typeName);
    model.getTypeDescriptor().encode (&model, node);
    return node;
}

// An empty list does not prove that the input was in order: a number out of range is replaced
// without a message.
juce::StringArray decode (const juce::ValueTree& node, StateModel& model)
{
    juce::StringArray messages;
    model.getTypeDescriptor().decode (node, &model, messages);
    return messages;
}
} // namespace

TEST (StateModel, isStoredWithKeysTypesAndOrder)
{
    ToyState state;
    state.bands[1].gain.setValue (0.25f);

    // The inherited mix comes before the band's own members, and a shape is stored as its index, 1
    // for Saw. Members that live at run time only, such as playing and dirty, do not appear.
    EXPECT_EQ (
        encode (state).toXmlString (juce::XmlElement::TextFormat().singleLine().withoutHeader()),
        "<Toy><string id=\"name\" value=\"Init\"/>"
        "<enumeration id=\"bands\">"
        "<Band><float id=\"mix\" value=\"1.0\"/><int id=\"shape\" value=\"1\"/>"
        "<float id=\"gain\" value=\"0.5\"/></Band>"
        "<Band><float id=\"mix\" value=\"1.0\"/><int id=\"shape\" value=\"1\"/>"
        "<float id=\"gain\" value=\"0.25\"/></Band>"
        "<Band><float id=\"mix\" value=\"1.0\"/><int id=\"shape\" value=\"1\"/>"
        "<float id=\"gain\" value=\"0.5\"/></Band></enumeration>"
        "<Place id=\"place\"><int id=\"row\" value=\"0\"/><int id=\"seat\" value=\"7\"/></Place>"
        "<WaveStateModel id=\"wave\"><enumeration id=\"points\"/></WaveStateModel>"
        "</Toy>");
}

TEST (StateModel, readsBackWhatItStored)
{
    ToyState state, loaded;
    state.name.setValue ("Ducking");
    state.bands[2].shape.setValue (ToyShape::Square);
    state.place.setValue ({ 3, 4 });

    EXPECT_TRUE (decode (encode (state), loaded).isEmpty());
    EXPECT_TRUE (encode (loaded).isEquivalentTo (encode (state)));
}

TEST (StateModel, survivesDamagedDocuments)
{
    struct Case
    {
        const char *description, *node, *message;
        float gain;
        ToyShape shape;
    };
    // Members are found by id, so their order does not matter. A missing or infinite gain ends at
    // its default of 0.5, but one of another type at 0. Shape 3 lies beyond the indices 0 to 2 and
    // gives the default Saw.
    const Case cases[] = {
        { "a number outside its enumeration",
          "<Band><float id='mix' value='1'/><int id='shape' "
          "value='3'/><float id='gain' value='0.1'/></Band>",
          "", 0.1f, ToyShape::Saw },
        { "a member of another type",
          "<Band><float id='mix' value='1'/><int id='shape' value='2'/>"
          "<int id='gain' value='1'/></Band>",
          "Element float expected, but found int", 0, ToyShape::Square },
        { "a missing member, the others in another order",
          "<Band><int id='shape' value='0'/><float id='mix' value='1'/></Band>",
          "Band expects field gain", 0.5f, ToyShape::Sine },
        { "another record", "<Bond/>", "Element Band expected, but found Bond", 0.5f,
          ToyShape::Saw },
        { "no finite number",
          "<Band><float id='mix' value='1'/><int id='shape' value='2'/>"
          "<float id='gain' value='inf'/></Band>",
          "", 0.5f, ToyShape::Square },
    };

    for (const auto& c : cases)
    {
        SCOPED_TRACE (c.description);
        // A new band for each case, so that a value from the previous one cannot pass for a
        // default.
        ToyBand band;
        EXPECT_EQ (decode (juce::ValueTree::fromXml (c.node), band).joinIntoString ("|"),
                   c.message);
        EXPECT_EQ (band.gain.value, c.gain);
        EXPECT_EQ (band.shape.value, c.shape);
    }
}

TEST (StateModel, arraysKeepTheirSize)
{
    ArrayModel<BoolState, 3> flags;
    for (auto& flag : flags)
        flag.setDefault (true);

    decode (juce::ValueTree::fromXml ("<enumeration><bool value='1'/></enumeration>"), flags);
    EXPECT_TRUE (flags[0].value);
    EXPECT_FALSE (flags[1].value); // completed with new elements, whatever the array began with
    EXPECT_FALSE (flags[2].value);

    // Four elements for three places: the last is dropped, and the second, which has no value,
    // does not shift the third.
    decode (
        juce::ValueTree::fromXml ("<enumeration><bool value='0'/><bool empty='1'/><bool value='1'/>"
                                  "<bool value='1'/></enumeration>"),
        flags);
    EXPECT_FALSE (flags[0].value);
    EXPECT_TRUE (flags[2].value);
}

TEST (StateModel, shapeNamesTheStoredFormAlone)
{
    // Members are sorted by name here, unlike in the stored form, so describing them in another
    // order leaves the shape and its hash alone. The array lists its element type once, whatever
    // its size.
    EXPECT_EQ (
        ToyState::getDescriptor().getShape ({}, "75"),
        "Toy/75(bands:enumeration/-(Band/-(gain:float/-,mix:float/-,shape:int/-)),"
        "name:string/-,place:Place/-(row:int/-,seat:int/-),"
        "wave:WaveStateModel/-(points:enumeration/-(Point/-(factor:int/-,x:int/-,y:float/-))))");
    EXPECT_EQ (createTypeHash (ToyState::getDescriptor(), "75").length(), 32);
}

TEST (StateModel, tellsListenersOfChangesAndOfEveryLoad)
{
    FloatState gain { 0.5f };
    std::vector<Zone> heard;
    const StateListener listener (gain, [&] (StateUpdateContext context, StateModel& changed) {
        EXPECT_EQ (&changed, &gain);
        heard.push_back (context.zone);
    });

    // Setting an equal value is silent, but a load is always reported, so the four calls give
    // three entries.
    gain.setValue (0.5f); // no change
    gain.setValue (0.6f); // in its own zone
    gain.setValue (0.7f, { Zone::Host });
    gain.applyValue (0.7f, { Zone::Load }); // the same value, but loaded

    EXPECT_EQ (heard, (std::vector { Zone::Local, Zone::Host, Zone::Load }));
}

TEST (StateModel, loadsLeaveRunTimeObjectsAlone)
{
    ToyState live, loaded;
    const auto object = std::make_shared<const ToyObject>();
    live.object.setValue (object);

    // The zone decides: with Zone::Load the object stays, while the plain copy below takes it
    // along.
    live.applyFrom (loaded, { Zone::Load });
    EXPECT_EQ (live.object.object, object);

    loaded.applyFrom (live);
    EXPECT_EQ (loaded.object.object, object);
}

TEST (ValueAdapter, mapsStepsAndPositions)
{
    EnumState<ToyShape> shape;
    struct Case
    {
        float position;
        ToyShape shape;
    };

    // Three options lie at 0, 0.5 and 1, and the nearest is taken: 0.24 * 2 = 0.48 gives index 0,
    // and 0.25 * 2 = 0.5 is rounded up to 1. Positions outside are limited, and one that is no
    // number gives the first option.
    for (const auto& c : { Case { 0.24f, ToyShape::Sine }, Case { 0.25f, ToyShape::Saw },
                           Case { 1, ToyShape::Square }, Case { 7, ToyShape::Square },
                           Case { -9, ToyShape::Sine }, Case { std::nanf (""), ToyShape::Sine } })
    {
        shape.setNormalisedValue (c.position);
        EXPECT_EQ (shape.value, c.shape) << c.position;
    }

    // The last case left the shape at index 0, so going back wraps round to 2.
    EXPECT_EQ (shape.getPreviousIndex(), 2);

    FloatState level { 0.3f };
    // A plain number has two steps: 0.3 counts as the lower one, and the next is 1.0.
    EXPECT_EQ (level.getIndex(), 0);
    level.setIndex (level.getNextIndex());
    EXPECT_EQ (level.value, 1.0f);
    level.setNormalisedValue (1.7f); // a position is never limited
    EXPECT_EQ (level.getText(), "1.7");
}
