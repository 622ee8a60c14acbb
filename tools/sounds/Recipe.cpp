/*
 * Reads a table of sounds and makes each sound from its steps. readRecipes joins lines into rows,
 * splits them into cells and remembers folders and definitions for the rows below, while addSteps
 * writes definitions out into plain steps. Recipe::cook runs these through a Mixer: a source
 * begins a layer, effects change it, and finished layers are summed. Whether a step exists and has
 * enough numbers is checked only while cooking.
 */
#include "Recipe.h"

#include "Steps.h"

#include <istream>

namespace
{
/** The pieces between the separators, without the spaces around them; no empty ones. */
Words split (const std::string& text, const char* separators)
{
    Words pieces;

    for (size_t start = 0, end; start < text.size(); start = end + 1)
    {
        end = std::min (text.find_first_of (separators, start), text.size());
        const auto piece = text.substr (start, end - start);

        if (const auto first = piece.find_first_not_of (' '); first != piece.npos)
            pieces.push_back (piece.substr (first, piece.find_last_not_of (' ') + 1 - first));
    }

    return pieces;
}

/** Without comments, and with each indented line joined to the one before. */
Words readRows (std::istream& table)
{
    Words rows;

    // A blank line or a comment does not end a row, so indented lines after it still join. Their
    // leading space stays and keeps the words apart.
    for (std::string line; std::getline (table, line);)
        if (line.empty() || line[0] == '#')
            continue;
        else if (line[0] == ' ' && ! rows.empty())
            rows.back() += line;
        else
            rows.push_back (line);

    return rows;
}

struct Definition
{
    Words parameters;
    std::string steps;
};

using Definitions = std::map<std::string, Definition>;

// Calls itself for definitions within definitions. One may use any others that stand above the
// sound, in any order, but not itself, directly or through others.
void addSteps (Recipe& recipe, const std::string& text, const Definitions& definitions)
{
    for (const auto& step : split (text, ",;"))
    {
        const auto words = split (step, " ");
        const auto found = definitions.find (words[0]);

        if (found == definitions.end())
        {
            recipe.steps.push_back (words);
            continue;
        }

        auto [parameters, steps] = found->second;

        if (words.size() != parameters.size() + 1)
            throw std::runtime_error (recipe.name + ": wrong count of numbers in " + step);

        // Replaces plain text, even inside longer words, so a parameter's name must not occur
        // elsewhere in the steps or in the value put in its place. With the parameter T and the
        // value 2, "lowpass 800, fall T" becomes "lowpass 800, fall 2".
        for (size_t i = 0; i < parameters.size(); ++i)
            for (size_t at; (at = steps.find (parameters[i])) != steps.npos;)
                steps.replace (at, parameters[i].size(), words[i + 1]);

        addSteps (recipe, steps, definitions);
    }
}

void readFormat (Recipe& recipe, const std::string& text)
{
    for (const auto& word : split (text, " "))
    {
        // 44100Hz leaves Hz and 0.5s leaves s. A bare number leaves nothing and is refused as
        // unknown.
        const auto unit =
            word.substr (std::min (word.find_first_not_of (".0123456789"), word.size()));

        if (unit == "s")
            recipe.seconds = std::stof (word);
        else if (unit == "Hz")
            recipe.rate = std::stoi (word);
        else if (word == "8bit" || word == "16bit" || word == "24bit")
            recipe.bits = std::stoi (word);
        else if (word == "mono")
            recipe.isMono = true;
        else
            throw std::runtime_error (recipe.name + ": unknown format " + word);
    }
}

Curve readCurve (const std::string& word, float seconds)
{
    const auto points = split (word, ">");
    // Points without a time are spread evenly by their place: 200>800>400 over 6 s puts them at 0,
    // 3 and 6 s, and writing 800@1 moves just the middle one. The maximum avoids a division by
    // zero for a single point.
    const auto interval = seconds / std::max (1.0f, float (points.size()) - 1);
    Curve curve;

    for (const auto& point : points)
    {
        const auto halves = split (point, "@");
        curve.points.push_back (
            { std::stof (halves.at (0)),
              halves.size() > 1 ? std::stof (halves[1]) : interval * float (curve.points.size()) });
    }

    return curve;
}

/** Adds up layers, each with the energy that its level says, whatever its steps have made of it. */
struct Mixer
{
    void finishLayer()
    {
        auto energy = 0.0;

        for (const auto& frame : layer.frames)
            energy += double (std::norm (frame));

        // A silent layer gets 0, where the division would give an infinite gain.
        const auto gain = energy > 0 ? fromDecibels (decibels) / float (std::sqrt (energy)) : 0;

        for (size_t i = 0; i < sum.size(); ++i)
            sum[i] += gain * layer.frames[i];

        // The next layer starts from silence and at 0 dB, so a level holds for one layer.
        layer.frames.assign (sum.size(), {});
        decibels = 0;
    }

    void mix()
    {
        // Also clears the layer, so the swap leaves an empty sum, and later effects change the
        // whole mix as one layer.
        finishLayer();
        std::swap (layer.frames, sum);
    }

    void apply (const Words& words)
    {
        const auto& name = words[0];
        const auto isSource = sources.count (name) > 0;
        Numbers numbers;

        for (size_t i = 1; i < words.size(); ++i)
            numbers.push_back (readCurve (words[i], layer.toSeconds (layer.size())));

        if (name == "mix")
            return mix();

        if (name == "level" && numbers.size() == 1)
        {
            decibels = numbers[0];
            return;
        }

        const auto& steps = isSource ? sources : effects;
        const auto step = steps.find (name);

        if (step == steps.end() || numbers.size() < step->second.minNumbers)
            throw std::runtime_error ("unknown step, or too few numbers: " + name);
        // The layer before is added up before the source fills a new one. Ahead of the first
        // source it is silent and adds nothing.
        if (isSource)
            finishLayer();

        step->second.apply (layer, numbers);
    }

    Signal layer;
    // Silent and of the right length because it copies the layer, which must therefore be declared
    // first.
    Frames sum = layer.frames;
    float decibels = 0;
};
} // namespace

Signal Recipe::cook() const
{
    Signal silence;
    silence.rate = float (rate);
    silence.isLoop = isLoop;

    const auto length = seconds * silence.rate;
    // Loops go to the nearest power of two, which lets synthesise fill them without a cut: 10 s at
    // 44100 Hz are 441000 frames and become 524288, the longest that transform takes.
    silence.frames.resize (size_t (isLoop ? std::exp2 (std::round (std::log2 (length))) : length));

    // By its name, a sound stays the same whatever happens to the others
    for (const auto letter : name)
        silence.random.state = silence.random.next() + uint8_t (letter);

    Mixer mixer { silence };

    for (const auto& step : steps)
        mixer.apply (step);

    mixer.mix();
    return mixer.layer;
}

std::vector<Recipe> readRecipes (std::istream& table)
{
    std::vector<Recipe> recipes;
    Definitions definitions;
    // Carries the folder and the kind from the latest heading into the sounds below it.
    Recipe blank;

    for (const auto& row : readRows (table))
    {
        const auto cells = split (row, "|");
        const auto head = split (cells.at (0), " ");

        // Steps are written out as soon as a sound is read, so defining a name again affects only
        // the sounds below.
        if (head[0] == "define" && head.size() > 1 && cells.size() == 2)
            definitions[head[1]] = { { head.begin() + 2, head.end() }, cells[1] };
        else if ((head[0] == "loops" || head[0] == "responses") && cells.size() == 2)
        {
            blank.isLoop = head[0] == "loops";
            blank.folder = cells[1];
        }
        else if (cells.size() == 3)
        {
            auto& recipe = recipes.emplace_back (blank);
            recipe.name = cells[0];
            readFormat (recipe, cells[1]);
            addSteps (recipe, cells[2], definitions);
        }
        else
            throw std::runtime_error ("neither definition, folder nor sound: " + row);
    }

    return recipes;
}
