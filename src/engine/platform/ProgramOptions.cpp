/*
 * Turns the words of the command line into a ProgramOptions by means of one table. Each row holds
 * an option's name, the word that stands for its argument, its help and a small function that
 * stores the value. Parse goes through the words from left to right and calls the function of the
 * row it finds, and Help prints the same rows, so a new row is understood and explained at once.
 * Whatever doesn't fit is thrown as DataError, with a text meant for whoever typed it.
 */
#include "engine/platform/ProgramOptions.h"

#include <charconv>
#include <cstdio>

#include "engine/core/Value.h"
#include "engine/input/InputScript.h"

namespace {
// The whole text has to be the number. For "12x" from_chars stops before the end, for an empty
// text or one too large for an int it reports an error, and a leading space or plus isn't accepted
// either. All of these, and numbers below the least, end in the same message.
int ParseNumber(const std::string& option, std::string_view text, int least) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < least)
        throw DataError{Format("{0} needs a whole number from {1} on, not '{2}'", option, least, text)};
    return number;
}

// Splits at the first x: "800x600" gives 800 and 600. With "x600" the width is empty, and with
// "800x600x2" the height would be "600x2", so ParseNumber refuses both.
void ParseSize(ProgramOptions& options, const std::string& text) {
    size_t cross = text.find('x');
    if (cross == std::string::npos) throw DataError{Format("--size needs WIDTHxHEIGHT, not '{0}'", text)};
    options.width = ParseNumber("--size", std::string_view(text).substr(0, cross), 1);
    options.height = ParseNumber("--size", std::string_view(text).substr(cross + 1), 1);
    // Kept apart from the numbers, since somebody may ask for exactly the default size, and that
    // has to differ from not asking.
    options.isSizeGiven = true;
}

// The argument is an empty text, not null, for options that stand alone: Parse looks at its first
// character, and Help prints it. The function is a plain pointer, so the lambdas in the table
// can't capture anything.
struct Option {
    const char* name;
    const char* argument;
    const char* help;
    void (*apply)(ProgramOptions& options, const std::string& argument);
};

// Help shows the rows in this order. Names have to differ, because Parse takes the first row that
// matches. An option given twice is applied twice, so for a plain value the last one counts.
constexpr Option kOptions[] = {
    {"--help", "", "show this text", [](ProgramOptions& options, const std::string&) { options.isHelpWanted = true; }},
    {"--scene", "NAME", "start in this scene",
     [](ProgramOptions& options, const std::string& name) { options.scene = name; }},
    {"--content", "FOLDER", "take the packed content from here",
     [](ProgramOptions& options, const std::string& folder) { options.contentFolder = folder; }},
    {"--data", "FOLDER", "save there, and go on with what was saved there",
     [](ProgramOptions& options, const std::string& folder) { options.dataFolder = folder; }},
    {"--seed", "N", "begin all chance with this number",
     [](ProgramOptions& options, const std::string& text) { options.seed = ParseNumber("--seed", text, INT32_MIN); }},
    {"--offscreen", "", "draw into memory, without a window",
     [](ProgramOptions& options, const std::string&) { options.isOffscreen = true; }},
    {"--no-draw", "", "draw nothing at all, without a window",
     [](ProgramOptions& options, const std::string&) { options.isDrawn = false; }},
    {"--size", "WxH", "size of the picture in pixels; else 1280x720, or a window as it was left last", ParseSize},
    {"--dots", "N", "so many to the inch, as on a phone or a tablet of that size",
     [](ProgramOptions& options, const std::string& text) { options.dotsPerInch = ParseNumber("--dots", text, 1); }},
    {"--notch", "N", "leave so many pixels free at the left and the right, as for a phone's camera",
     [](ProgramOptions& options, const std::string& text) { options.notch = ParseNumber("--notch", text, 0); }},
    {"--language", "CODE", "begin in this language: en or zh",
     [](ProgramOptions& options, const std::string& code) { options.language = code; }},
    {"--frames", "N", "end after this many frames of 1/60 s each",
     [](ProgramOptions& options, const std::string& text) { options.frames = ParseNumber("--frames", text, 1); }},
    {"--input", "FILE", "take all input from this script, frames of 1/60 s each",
     [](ProgramOptions& options, const std::string& file) { options.inputFile = file; }},
    {"--playtest", "ORDER", "the game plays itself; tools/playtest writes the order",
     [](ProgramOptions& options, const std::string& order) { options.playtest = order; }},
    {"--rate", "N", "so many of those frames a second instead of 60; or uneven, as on a busy phone",
     [](ProgramOptions& options, const std::string& text) {
         // 0 can stand for uneven because ParseNumber refuses 0 here, with 1 as the least.
         options.rate = text == "uneven" ? 0 : ParseNumber("--rate", text, 1);
     }},
    {"--paced", "", "let those frames last as long as they say, for two programs that play together",
     [](ProgramOptions& options, const std::string&) { options.isPaced = true; }},
    {"--speed", "N", "with --paced: so many times as fast",
     [](ProgramOptions& options, const std::string& text) { options.speed = ParseNumber("--speed", text, 1); }},
    {"--relay", "ADDRESS",
     "play online at the relay there, with accounts, friends and rankings; build/play/relay [PORT] runs one. "
     "Outside your own network it needs TLS, unless you write http://ADDRESS:PORT",
     [](ProgramOptions& options, const std::string& address) { options.relayAddress = address; }},
    {"--step", "FILE", "keep step with all programs that find each other by this file: they go the same way each time",
     [](ProgramOptions& options, const std::string& file) { options.step.meeting = file; }},
    {"--seat", "N", "with --step: a number that no other program has, from 1 on",
     [](ProgramOptions& options, const std::string& text) { options.step.number = ParseNumber("--seat", text, 1); }},
    {"--returns", "SECONDS", "with --step: so long after its end, another program takes this one's seat",
     [](ProgramOptions& options, const std::string& text) {
         // Only whole seconds can be given, though the seat counts in fractions too.
         options.step.returnsAfter = static_cast<float>(ParseNumber("--returns", text, 0));
     }},
    {"--times", "", "tell at the end how long frames took, and what took most of it",
     [](ProgramOptions& options, const std::string&) { options.isTimed = true; }},
    {"--picture", "FILE", "write the last frame as PNG",
     [](ProgramOptions& options, const std::string& file) { options.pictureFile = file; }},
    {"--sound", "FILE", "write all that is heard as WAV, with its events as FILE.txt, and stay silent",
     [](ProgramOptions& options, const std::string& file) { options.soundFile = file; }},
};
}  // namespace

// The span must begin behind the program's own name, since its first word is already looked up as
// an option.
ProgramOptions ProgramOptions::Parse(std::span<char* const> arguments) {
    ProgramOptions options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        // As a std::string it is compared with the names by its characters; two char pointers
        // would be compared by address.
        std::string name = arguments[i];
        auto option = std::ranges::find(kOptions, name, &Option::name);
        if (option == std::end(kOptions)) throw DataError{Format("There is no option '{0}'", name)};
        bool hasArgument = *option->argument;
        // Only the end of the line counts as a missing argument. The next word is taken whatever
        // it looks like, which lets "--seed -5" work.
        if (hasArgument && i + 1 == arguments.size()) throw DataError{Format("{0} needs {1}", name, option->argument)};
        // Stepping on here keeps the argument from being looked up as an option in the next round.
        option->apply(options, hasArgument ? arguments[++i] : "");
    }
    // Checked only after all words, so that it doesn't matter which of the two came first.
    if (!options.isDrawn && !options.pictureFile.empty())
        throw DataError{"--picture needs something drawn, so it doesn't go with --no-draw"};
    return options;
}

std::string ProgramOptions::Help() {
    std::string text = "Options:\n";
    // Name and argument are filled up to 16 characters, so the help texts stand in a column.
    // "--content FOLDER" just fits; "--returns SECONDS" has 17 and pushes its help one further, as
    // nothing is cut off.
    for (const Option& option : kOptions)
        text += fmt::format("  {:<16} {}\n", fmt::format("{} {}", option.name, option.argument), option.help);
    return text + "\nA run with --frames or --input and one seed repeats exactly, and fails on errors in the log.\n\n" +
           InputScript::Help();
}
