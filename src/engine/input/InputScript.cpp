/*
 * Plays input from a text, frame by frame, as if a person gave it. The constructor reads the whole
 * text: each event line becomes one or more steps, functions with a frame number, and each wait
 * line opens a new section. Advance, called once a frame, runs the steps that are due through
 * InputFeed and the scripted pads, and enters the next section when the state it waits for has
 * come. Mistakes in the text throw DataError while reading, before anything is played; a button
 * that can't be found is only logged during play.
 */
#include "engine/input/InputScript.h"

#include <fstream>
#include <set>
#include <sstream>

#include "engine/core/Value.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

namespace {
constexpr int kLongestWait = 36000;  // other programs may be slow
constexpr std::string_view kButton = "button ";
constexpr int kFramesBeforePicture = 60;  // until lights and effects look as if all had been drawn

// States that NoteState was told of and no wait has used up. One that came before its wait began
// still counts; told twice, it counts once.
std::set<std::string> s_reachedStates;

// The pads of the scripts; each is attached when it is first used.
InputDevice* Pad(int number) {
    // These Refs outlast a detach, so the next command for a pad brings the same one back.
    // Detaching goes through here as well and first attaches a pad that isn't in the list.
    static const Ref<InputDevice> pads[] = {New<InputDevice>("Scripted pad"), New<InputDevice>("Second scripted pad")};
    const Ref<InputDevice>& pad = pads[number];
    if (std::ranges::count(InputManager::Devices(), pad) == 0) InputManager::Attach(pad);
    return pad;
}

std::optional<Vector2> FindButton(const std::string& name) {
    return InputScript::FindButton ? InputScript::FindButton(name) : std::nullopt;
}

std::optional<Vector2> PlaceToPress(const std::string& name) {
    const std::optional<Vector2> place = FindButton(name);
    if (!place) Log::Error("There is no '{0}' to press", name);
    return place;
}

bool HasCome(const std::string& state) {
    // A button is looked for anew each time, whereas a state is used up by erasing it: a second
    // wait for the same one needs another NoteState.
    if (state.starts_with(kButton)) return FindButton(state.substr(kButton.size())).has_value();
    return s_reachedStates.erase(state) > 0;
}
}  // namespace

// Reads one line after the other into the sections of a script.
class InputScript::Reader {
public:
    Reader(InputScript& script, std::istream& text) : m_script(script) {
        // Lines before the first wait need a section too.
        m_script.m_sections.emplace_back();
        for (std::string line; std::getline(text, line);) {
            ++m_line;
            // Without a # find gives npos, and substr takes the whole line.
            ReadLine(line.substr(0, line.find('#')));
        }
        // Advance needs rising frames, but lines may come in any order, and the end of a click can
        // lie behind the line after it. A stable sort keeps steps of the same frame in the order
        // they were written.
        for (Section& section : m_script.m_sections) std::ranges::stable_sort(section.steps, {}, &Step::frame);
    }

private:
    [[noreturn]] void Fail(const std::string& text) const {
        throw DataError{Format("{0}:{1}: {2}", m_script.m_fileName, m_line, text)};
    }

    void ReadLine(const std::string& line) {
        m_words = std::istringstream(line);
        std::string first;
        if (!(m_words >> first)) return;
        if (first == "wait") {
            m_script.m_sections.push_back({.awaitedState = Rest(), .steps = {}});
        } else if (first == "expect-error") {
            m_script.m_expectedErrors.push_back(Rest());
        } else {
            // Counted from the start of the section. Commands that take several frames move
            // m_frame on, but the next event line sets it anew.
            m_frame = ToNumber<int>(first);
            if (m_frame < 0) Fail("Frames are counted from 0");
            ReadCommand(Word());
            if (std::string more; m_words >> more) Fail(Format("'{0}' is too much", more));
        }
    }

    // The captures read their words now, while the bodies run later. So a wrong word is reported
    // with its line.
    void ReadCommand(const std::string& command) {
        if (command == "key") return ReadKey();
        if (command == "text") return Add([text = Rest()] { InputFeed::Text(text); });
        if (command == "compose") return Add([text = Rest()] { InputFeed::Compose(text); });
        if (command == "pointer") return Add([to = Point()] { InputFeed::MoveMouse(to); });
        if (command == "mouse") return ReadMouse();
        if (command == "wheel") return Add([steps = Number()] { InputFeed::MouseWheel(steps); });
        if (command == "touch") return ReadTouch();
        if (command == "aim") return ReadAim();
        if (command == "click") return ReadClick();
        if (command == "tap") return ReadTap();
        if (command == "pad") return ReadPad(0);
        if (command == "pad2") return ReadPad(1);
        if (command == "picture") return ReadPicture();
        if (command == "draw") return ReadDraw();
        if (command == "check") return ReadCheck();
        if (command == "play") return ReadPlay();
        if (command == "rest") return AddStep([](InputScript& script) { script.m_letsPlay = false; });
        // Even an empty step keeps its section going until its frame.
        if (command == "end") return Add([] {});
        Fail(Format("There is no command '{0}'", command));
    }

    void ReadKey() {
        std::string name = Word();
        auto key = ParseEnum<KeyCode>(name);
        if (!key) Fail(Format("There is no key '{0}'", name));
        ReadPress([key = *key](bool isDown) {
            InputFeed::Key(key, isDown);
            if (isDown && key == KeyCode::Space) InputFeed::Text(" ");  // as on a keyboard; it presses buttons
        });
    }

    void ReadPicture() {
        // Advance clears m_duePictures when it starts, so the names have to be fetched between two
        // calls.
        AddStep([file = Rest()](InputScript& script) { script.m_duePictures.push_back(file); });
        // The step just added is still the last one, since sorting waits until all lines are read.
        m_script.m_sections.back().steps.back().isPicture = true;
    }

    // Texts are where they were drawn last.
    void ReadCheck() {
        std::string dots;
        m_words >> dots;
        // Without a number it is 0. CheckScreen is looked at when the step runs, so it may be set
        // after the script was read.
        AddStep([dotsPerInch = dots.empty() ? 0 : ToNumber<int>(dots)](InputScript&) {
            if (InputScript::CheckScreen) InputScript::CheckScreen(dotsPerInch);
        });
        m_script.m_sections.back().steps.back().isPicture = true;
    }

    void ReadDraw() {
        // Set while reading rather than by a step, so it is known before the first frame.
        m_script.m_saysWhenToDraw = true;
        Add([isOn = IsOn()] { Display::SetDrawing(isOn); });
    }

    void ReadAim() {
        AddStep([isOn = IsOn()](InputScript& script) { script.m_isAiming = isOn; });
    }

    void ReadPlay() {
        // Set while reading as well: with a play line anywhere in the script, m_letsPlay is false
        // from the start until that step runs. Of several orders the last one read stays.
        m_script.m_letsPlay = false;
        std::string order;
        std::getline(m_words >> std::ws, order);
        m_words.clear();
        if (!order.empty()) m_script.m_playtest = order;
        AddStep([](InputScript& script) { script.m_letsPlay = true; });
    }

    void ReadMouse() {
        static constexpr std::string_view buttons[] = {"left", "right", "middle"};
        std::string name = Word();
        auto button = std::ranges::find(buttons, name);
        if (button == std::end(buttons)) Fail(Format("There is no mouse button '{0}'", name));
        // The place in the list is the number that InputFeed takes: left 0, right 1, middle 2.
        ReadPress([index = static_cast<int>(button - buttons)](bool isDown) { InputFeed::MouseButton(index, isDown); });
    }

    void ReadTouch() {
        int finger = ToNumber<int>(Word());
        std::string phase = Word();
        if (phase == "down") return Add([=, at = Point()] { InputFeed::TouchDown(finger, at); });
        if (phase == "move") return Add([=, to = Point()] { InputFeed::TouchMove(finger, to); });
        if (phase == "up") return Add([=] { InputFeed::TouchUp(finger); });
        Fail(Format("A touch goes down, move or up, not '{0}'", phase));
    }

    // Some frames pass between the pointer's coming and the press, as with people.
    void ReadClick() {
        // A click at 25 moves the pointer at 25, presses at 27 and lets go at 29. The name is
        // looked up when the step runs, because the button may not be there any earlier, and may
        // have moved.
        AddStep([name = Rest()](InputScript&) {
            if (const std::optional<Vector2> place = PlaceToPress(name)) InputFeed::MoveMouse(*place);
        });
        m_frame += 2;
        Add([] { InputFeed::MouseButton(0, true); });
        m_frame += 2;
        Add([] { InputFeed::MouseButton(0, false); });
    }
    void ReadTap() {
        constexpr int kFinger = 9;
        // A tap at 25 goes down at 25 and up at 29. If the button isn't found, no finger goes down
        // here, and TouchUp ignores a finger that isn't down.
        AddStep([name = Rest()](InputScript&) {
            if (const std::optional<Vector2> place = PlaceToPress(name)) InputFeed::TouchDown(kFinger, *place);
        });
        m_frame += 4;
        Add([] { InputFeed::TouchUp(kFinger); });
    }

    void ReadPad(int number) {
        std::string name = Word();
        // Asking for the pad is enough to attach it.
        if (name == "attach") return Add([=] { Pad(number); });
        if (name == "detach") return Add([=] { InputManager::Detach(Pad(number)); });
        if (name == "left") return Add([=, to = Point()] { Pad(number)->SetStick(InputStick::Left, to); });
        if (name == "right") return Add([=, to = Point()] { Pad(number)->SetStick(InputStick::Right, to); });
        auto control = ParseEnum<InputControlType>(name);
        if (!control) Fail(Format("A pad has no '{0}'", name));
        // isDown becomes 1 or 0: fully pushed or at rest.
        ReadPress([=, control = *control](bool isDown) { Pad(number)->SetControl(control, isDown); });
    }

    // "down", "up", or nothing for a press of one frame.
    void ReadPress(std::function<void(bool)> press) {
        std::string direction;
        m_words >> direction;
        if (!direction.empty() && direction != "down" && direction != "up")
            Fail(Format("'{0}' should be down, up or nothing", direction));
        // "5 key W" gives a down at 5 and an up at 6; with "down" or "up" after it, there is just
        // that one step at 5.
        if (direction != "up") Add([press] { press(true); });
        if (direction.empty()) ++m_frame;
        if (direction != "down") Add([press] { press(false); });
    }

    void Add(std::function<void()> run) {
        AddStep([run = std::move(run)](InputScript&) { run(); });
    }
    void AddStep(std::function<void(InputScript&)> run) {
        m_script.m_sections.back().steps.push_back({m_frame, std::move(run)});
    }

    bool IsOn() {
        const std::string state = Word();
        if (state != "on" && state != "off") Fail(Format("'{0}' should be on or off", state));
        return state == "on";
    }
    std::string Word() {
        std::string word;
        if (!(m_words >> word)) Fail("The line ends too early");
        return word;
    }
    std::string Rest() {
        std::string rest;
        std::getline(m_words >> std::ws, rest);
        // Takes the \r of Windows line ends too. If nothing is left, npos + 1 is 0, so the text
        // ends up empty and fails below.
        rest.erase(rest.find_last_not_of(" \t\r") + 1);
        if (rest.empty()) Fail("The line ends too early");
        return rest;
    }
    template <class T>
    T ToNumber(const std::string& word) const {
        std::istringstream stream(word);
        T number{};
        // The number has to use up the whole word: "12x", or "1.5" for an int, stops before the
        // end and fails.
        if (!(stream >> number) || !stream.eof()) Fail(Format("'{0}' should be a number", word));
        return number;
    }
    float Number() { return ToNumber<float>(Word()); }
    Vector2 Point() {
        float x = Number();
        return {x, Number()};
    }

    InputScript& m_script;
    // What is left of the current line; the reading methods take their words from its front.
    std::istringstream m_words;
    int m_line = 0;
    int m_frame = 0;
};

InputScript InputScript::Open(const std::string& fileName) {
    std::ifstream file(fileName);
    if (!file) throw DataError{Format("{0}: can't be opened", fileName)};
    return InputScript(file, fileName);
}

InputScript::InputScript(std::istream& text, std::string fileName) : m_fileName(std::move(fileName)) {
    // States from before this script must not end its waits.
    s_reachedStates.clear();
    // The constructor does all the reading, so the reader can go at once.
    Reader(*this, text);
}

bool InputScript::Advance() {
    m_duePictures.clear();
    // If the awaited state has already come, the next section starts in this same call, and its
    // steps at frame 0 run at once.
    while (!m_hasEnded) {
        const std::vector<Step>& steps = m_sections[m_section].steps;
        for (; m_step < steps.size() && steps[m_step].frame <= m_frame; ++m_step) steps[m_step].run(*this);
        if (m_step < steps.size() || IsWaiting()) break;
        // After the last section m_section points past the end, so m_hasEnded has to be asked
        // before it is used as an index.
        if (m_section + 1 == m_sections.size()) m_hasEnded = true;
        ++m_section;
        m_step = 0;
        m_frame = 0;
    }
    // Comes after the steps, so the enemy's place wins over a pointer line of the same frame.
    if (const std::optional<Vector2> enemy = m_isAiming && FindEnemy ? FindEnemy() : std::nullopt)
        InputFeed::MoveMouse(*enemy);
    if (m_drawsOnlyForPictures && m_isDrawing != IsPictureNear()) {
        m_isDrawing = !m_isDrawing;
        Display::SetDrawing(m_isDrawing);
    }
    ++m_frame;
    return !m_hasEnded;
}

bool InputScript::IsPictureNear() const {
    // After the end all frames are drawn. Only if the script gave an order to play are they
    // limited to a picture that is still due.
    if (m_hasEnded) return !m_playtest || !m_duePictures.empty();
    const auto isNear = [this](const Section& section, int now) {
        const bool isLast = &section == &m_sections.back();
        return std::ranges::any_of(section.steps, [&](const Step& step) {
            // The last step of the whole script counts like a picture, so its end is drawn as
            // well.
            const bool isSeen = step.isPicture || (isLast && &step == &section.steps.back());
            // For a picture at 80 this holds from frame 21 to 81: 60 frames up to and with its
            // own, and one after it.
            return isSeen && step.frame >= now - 1 && step.frame < now + kFramesBeforePicture;
        });
    };
    const Section& section = m_sections[m_section];
    // Advance asks after its loop, where a finished section that didn't end the script has another
    // behind it. So m_section + 1 is a valid index below.
    const bool isWaiting = m_step == section.steps.size();
    // How long a wait lasts isn't known, so the pictures after it count from now.
    return isNear(section, m_frame) || (isWaiting && isNear(m_sections[m_section + 1], 0));
}

bool InputScript::IsWaiting() {
    if (m_section + 1 == m_sections.size()) return false;
    const std::string& state = m_sections[m_section + 1].awaitedState;
    if (HasCome(state)) {
        m_framesWaited = 0;
        return false;
    }
    if (++m_framesWaited < kLongestWait) return true;
    Log::Error("{0}: '{1}' didn't come within {2} frames", m_fileName, state, kLongestWait);
    // The whole script ends here, and returning true keeps Advance from entering the section whose
    // state didn't come.
    m_hasEnded = true;
    return true;
}

void InputScript::NoteState(const std::string& state) { s_reachedStates.insert(state); }

std::string InputScript::Help() {
    return R"(An input script has one event a line: the frame and what happens in it.
  0 key W down              also up; without either, a press of one frame
  5 text Hello              typed characters
  5 compose ni hao          what an input method is putting together before it is typed
  10 pointer 640 360        pixels from the bottom left
  10 aim on                 the pointer follows the nearest enemy; also off
  10 mouse left             also right and middle; down, up or a press
  12 wheel -1
  20 touch 0 down 200 150   a finger's number; also move X Y, and up
  25 click Modes/Single     the button of that name, wherever it is; tap does so with a finger
  30 pad Action1            any control of a pad; down, up or a press
  30 pad left 1 0           a stick, to the right; also detach and attach
  30 pad2 Action1           the same of a second pad
  80 picture a.png          how the frame looks
  80 check                  an error for each text and button that players can't read or press
  80 check 405              also if they are too small for fingers at so many dots per inch
  80 draw on                all frames are drawn, else only the last second before each picture; also off
  90 play                   with --playtest: the game plays itself, at its --speed, from now on and not before
  90 play floors=1 thumbs   without: it does so by this order, to the end of what it has to do
  95 rest                   it takes its hands off, until it shall play again
  90 end                    otherwise the script ends with its last event
  wait floor loaded         until the game says so; frames are counted from 0 again
  wait button Rooms/Create  until it can be pressed
  expect-error TEXT         an error that the log shall contain
  # a remark
)";
}
