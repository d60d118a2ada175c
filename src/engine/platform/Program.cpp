/*
 * Takes the program from its arguments to its exit code. Run reads the options, and Play prepares
 * folders, log, display, sound and world, hands over to RunFrames and closes everything
 * afterwards. Each round of RunFrames handles events, script and automatic player, runs a frame
 * and shows it, until s_isQuitting is set. Runs with fixed steps are meant to repeat: they get a
 * known seed, leave a fingerprint in the log and let logged errors decide on the exit code.
 */
#include "engine/platform/Program.h"

#include <SDL.h>
#include <unistd.h>

#include <bit>
#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioRecord.h"
#include "engine/audio/SoundFile.h"
#include "engine/content/FolderClaim.h"
#include "engine/content/Pack.h"
#include "engine/content/Preferences.h"
#include "engine/content/Resources.h"
#include "engine/content/ShippedContent.h"
#include "engine/content/TwinFile.h"
#include "engine/core/LogFile.h"
#include "engine/core/Value.h"
#include "engine/fonts/Font.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/gfx/Texture.h"
#include "engine/input/AutoPlayer.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/math/Random.h"
#include "engine/platform/ProgramOptions.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SystemEvents.h"
#include "engine/platform/SystemInfo.h"
#include "engine/platform/SystemNotice.h"
#include "engine/platform/WindowPlace.h"
#include "engine/scene/Cadence.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/Scene.h"
#include "engine/session/ServerAddress.h"

namespace {
bool s_isQuitting = false;
bool s_isFocused = true;

// Tells expected errors from others. Any thread may write to the log.
class ErrorCheck {
public:
    static void Begin(std::vector<std::string> expected) {
        s_expected = std::move(expected);
        // Comes after the list is in place, because from here on any thread that logs an error
        // searches it.
        Log::SetListener(NoteLine);
    }
    // Says what was missing or too much; true when nothing was.
    static bool End() {
        Log::SetListener(nullptr);
        // NoteLine strikes out what it finds, so whatever is left was never logged.
        for (const std::string& missing : s_expected) Log::Message("The log lacks the error '{0}'", missing);
        if (s_unexpectedCount > 0) Log::Message("Unexpected errors in the log: {0}", s_unexpectedCount);
        return s_expected.empty() && s_unexpectedCount == 0;
    }

    // The unexpected errors since the last call.
    static std::vector<std::string> TakeNews() {
        std::lock_guard lock(s_mutex);
        return std::exchange(s_news, {});
    }

private:
    static void NoteLine(LogLevel level, std::string_view text) {
        // Other lines leave before the lock, so that they needn't wait for it.
        if (level != LogLevel::Error) return;
        std::lock_guard lock(s_mutex);
        auto isMeant = [text](const std::string& expected) { return text.find(expected) != std::string_view::npos; };
        auto found = std::ranges::find_if(s_expected, isMeant);
        if (found != s_expected.end()) {
            // Each entry covers one error only; an error that is expected twice must be listed
            // twice.
            s_expected.erase(found);
            return;
        }
        ++s_unexpectedCount;
        s_news.emplace_back(text);
    }

    static inline std::mutex s_mutex;
    static inline std::vector<std::string> s_expected;
    static inline int s_unexpectedCount = 0;
    static inline std::vector<std::string> s_news;
};

// Nothing will ever happen there.
bool IsWorldEmpty() { return !Scenes::IsLoading() && !FindFirst<Component>(); }

// Holds the frames to the rate that the game asks for.
class Pacer {
public:
    // Without the focus the screen waits for nothing.
    void WaitForNextFrame(float rate = static_cast<float>(Time::TargetFrameRate())) {
        if (rate <= 0 && s_isFocused) return;
        // SetFocused has told the display not to wait for the screen, so without a rate of its own
        // the loop would run as fast as it can.
        if (rate <= 0) rate = 60;
        using Clock = std::chrono::steady_clock;
        // The screen itself waits for the last bit.
        constexpr std::chrono::milliseconds slack(2);
        // Counts on from the last due time, so small delays even out; after a long one it starts
        // anew from the present instead of hurrying to catch up. At a rate of 50, a frame due at
        // 100 ms is followed by one at 120 ms, but at 130 ms if it is that late already. The first
        // call has nothing to count from and doesn't wait.
        m_next = std::max(m_next + std::chrono::nanoseconds(std::llround(1e9 / rate)), Clock::now());
        std::this_thread::sleep_until(m_next - slack);
    }

private:
    std::chrono::steady_clock::time_point m_next;
};

// Goes through a list of references made beforehand, since a call may create or destroy
// components. Each is tested again right before its turn.
template <class Call>
void TellAll(Call call) {
    std::vector<Component*> found = FindAll<Component>();
    std::vector<Ref<Component>> components(found.begin(), found.end());
    for (const Ref<Component>& component : components)
        if (component) GuardCallback([&] { call(component.Get()); });
}

DisplayKind KindOf(const ProgramOptions& options) {
    if (!options.isDrawn) return DisplayKind::None;
    return options.isOffscreen ? DisplayKind::Offscreen : DisplayKind::Window;
}

void ShowFrame() {
    TimedWork time(FrameWork::Engine, "the display");
    Display::Present();
}

// False when the coming frame is the last one.
bool AdvancePlayer(AutoPlayer& player) {
    TimedWork time(FrameWork::Callbacks, &player);
    // The player hears of the errors since his last turn before he makes his next move.
    for (const std::string& error : ErrorCheck::TakeNews()) player.NoteError(error);
    return player.Advance();
}

Ref<AutoPlayer> BeginPlaytest(const std::string& order, int seed) {
    Ref<AutoPlayer> player = As<AutoPlayer>(NewByName("Playtester"));
    // Caught in Run, which then ends the program with code 2.
    if (!player) throw DataError{"This program can't play itself"};
    player->Begin(order, seed);
    return player;
}

// False when there is nothing to be played.
bool RunFrames(const ProgramOptions& options, InputScript* script) {
    if (script && options.isOffscreen && options.frames == 0) script->DrawOnlyForPictures();
    Pacer pacer;
    SoundFile sound;
    Ref<AutoPlayer> player;
    const bool isScriptPlayed = script && script->Playtest();
    const std::optional<std::string> order = isScriptPlayed ? script->Playtest() : options.playtest;
    for (int frame = 1; !s_isQuitting; ++frame) {
        FrameTimes::BeginFrame();
        SystemEvents::Handle(!script && !options.playtest);
        const bool hasScriptEnded = script && !script->Advance();
        const bool isPlaying = !script || script->LetsPlay();
        // A script that orders a playtest may end before the player does; its end quits only when
        // it doesn't let him play.
        if (hasScriptEnded && (!isScriptPlayed || !isPlaying)) Program::Quit();
        // Waits for the first frame in which the script allows playing, and happens once.
        if (order && !player && isPlaying) player = BeginPlaytest(*order, options.seed.value_or(0));
        if (player && !isPlaying) player->Rest();
        if (player && isPlaying && !AdvancePlayer(*player)) Program::Quit();
        // Frames count from 1, so a limit of 3 is met in the third round, which still runs to its
        // end. 0 is never met and means no limit.
        if (frame == options.frames) Program::Quit();
        // Keeps what was decided before the frame. With a player at work, s_isQuitting is set back
        // to this afterwards, so a Quit that the game calls within the frame has no effect.
        const bool isLast = s_isQuitting;
        TwinFile::WriteOwed();
        FrameLoop::RunFrame();
        if (player && isPlaying) s_isQuitting = isLast;  // he alone decides, whatever button he has pressed
        if (script)
            for (const std::string& file : script->DuePictures()) RenderTarget::Screen()->SavePng(file);
        if (!options.soundFile.empty()) {
            sound.Note(AudioRecord::LastFrame());
            sound.Add(Audio::FrameSound());
        }
        ShowFrame();
        FrameTimes::EndFrame();
        // With nothing loading and no component left, no later frame could change anything. Play
        // answers the false with a notice about the missing content.
        if (!options.HasFixedSteps() && IsWorldEmpty()) return false;
        // The rate is the speed divided by the length of a frame in game time: speed 2 with frames
        // of 0.02 s makes 100 per second. While a playtest from the options hasn't begun, the
        // speed is 1.
        if (options.isPaced)
            pacer.WaitForNextFrame(static_cast<float>(options.playtest && !player ? 1 : options.speed) /
                                   Time::UnscaledDeltaTime());
        else if (Display::Kind() == DisplayKind::Window || !options.HasFixedSteps())
            pacer.WaitForNextFrame();
    }
    if (!options.soundFile.empty()) sound.Write(options.soundFile);
    return true;
}

// What earlier runs have saved would change a run that shall repeat: it begins with an empty folder.
class FreshFolder {
public:
    // The process number keeps programs that run at the same time out of each other's folders.
    FreshFolder() : m_path(std::filesystem::temp_directory_path() / Format("game-run-{0}", getpid())) {
        Remove();  // an earlier program of this number may have been killed
        Files::SetPersistentFolder(m_path);
    }
    ~FreshFolder() { Remove(); }

private:
    void Remove() const {
        // With an error code remove_all reports failure instead of throwing, which the destructor
        // couldn't let out.
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

    std::filesystem::path m_path;
};

// Two runs that end with the same line have most likely gone the same way.
void LogFingerprint() {
    // Begins with the state of chance, so runs that drew different random numbers differ even if
    // their objects stand alike.
    uint64_t sum = Random::Save().NextBits();
    // Takes the exact bits, so the smallest deviation shows, and multiplies after each number, so
    // their order counts too.
    auto add = [&sum](float number) { sum = (sum ^ std::bit_cast<uint32_t>(number)) * 0x100000001b3; };
    std::vector<Transform*> transforms = FindAll<Transform>();
    for (const Transform* transform : transforms) {
        Vector3 position = transform->Position();
        add(position.x), add(position.y), add(position.z);
    }
    Log::Message("After {0} frames: {1} objects, fingerprint {2:016x}", Time::FrameCount(), transforms.size(), sum);
}

// Two who play together have no hitches at the same time.
Cadence CadenceOf(const ProgramOptions& options) {
    // Keeps the seeds of the seats apart: seed 5 at seat 2 becomes 2 * 1048576 + 5 = 2097157.
    constexpr int kOfEachSeat = 1 << 20;
    return options.rate > 0 ? Cadence(options.rate)
                            : Cadence::Uneven(options.seed.value_or(0) + kOfEachSeat * options.step.number);
}

void BeginWorld(const ProgramOptions& options) {
    // Time, cadence and chance are settled before the scene is loaded, so that its objects find
    // them in place from the start.
    Time::UseFixedSteps(options.HasFixedSteps());
    Cadence::Use(CadenceOf(options));
    SystemInfo::isPaced = options.isPaced;
    SystemInfo::languageCode = options.language;
    FrameLoop::Reset();
    // Fixed steps without a seed take 0, so they repeat as well.
    if (options.seed || options.HasFixedSteps()) Random::RepeatFrom(options.seed.value_or(0));
    Scenes::Load(options.scene);
    if (Display::Window()) Screen::SetIcon(Resources::Load<Texture>("Widgets/Icon"));
}

void EndWorld() {
    // Comes first, so that what components put into the preferences while quitting is still saved
    // below.
    TellAll([](Component* component) { component->WhenQuitting(); });
    FrameLoop::Reset();
    Preferences::Save();
    TwinFile::Finish();
    Pack::CloseAll();
    FrameLoop::Reset();  // what the packs held
}

void HoldScreen(const ProgramOptions& options) {
    Screen::SetDotsPerInch(options.dotsPerInch);
    // Taken off on the left and right alike: a width of 2000 with a notch of 80 leaves 1840,
    // beginning at 80.
    const auto notch = static_cast<float>(options.notch);
    if (notch > 0)
        Display::SetSafeArea(
            {notch, 0, static_cast<float>(Display::Width()) - 2 * notch, static_cast<float>(Display::Height())});
}

// To the desktop, its task list and its sound mixer.
void TellName() {
    const char* name = SystemInfo::ApplicationName().c_str();
    SDL_SetHint(SDL_HINT_APP_NAME, name);
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, name);
    // The 0 leaves a value alone that the environment already has. SDL looks at these when it
    // starts its video, so Play calls this before it opens the display.
    for (const char* kind : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(kind, name, 0);
}

// Nobody sits before a run that can be repeated.
void Tell(const ProgramOptions& options, const SystemNotice& notice) {
    notice.Show(KindOf(options) == DisplayKind::Window && !options.HasFixedSteps());
}

void TellOfLack(const ProgramOptions& options, const std::string& path) {
    Tell(options, {"The game can't be played without this, which is missing or damaged:\n" + path +
                       "\nPlease install the game again, with all its files.",
                   "游戏缺少以下文件，或文件已损坏：\n" + path + "\n请重新安装完整的游戏。", LogLevel::Error});
}

// Empty when all is there.
std::string FindLack() {
    // The font is asked only when the shipped content is complete.
    const std::string lack = ShippedContent::FindLack();
    return lack.empty() ? Font::Default()->FindLack() : lack;
}

bool OpenDisplay(const ProgramOptions& options) {
    DisplayOptions display{.kind = KindOf(options),
                           .title = SystemInfo::ApplicationName(),
                           .width = options.width,
                           .height = options.height};
    // The remembered place would override a size that was asked for, and would make a repeatable
    // run depend on earlier ones.
    if (display.kind == DisplayKind::Window && !options.isSizeGiven && !options.HasFixedSteps())
        WindowPlace::Recall(display);
    return Display::Open(display);
}

int Play(const ProgramOptions& options) {
    TellName();
    if (!options.contentFolder.empty()) Files::SetShippedFolder(options.contentFolder);
    ServerAddress::wanted = options.relayAddress;
    // Neither pictures nor sound come out of such a run.
    SystemInfo::isUnattended = !options.isDrawn && options.soundFile.empty();
    std::optional<InputScript> script;
    if (!options.inputFile.empty()) script = InputScript::Open(options.inputFile);
    // Lives until Play is left, by return or exception, so the folder is removed only after the
    // world has saved into it.
    std::optional<FreshFolder> folder;
    if (!options.dataFolder.empty())
        Files::SetPersistentFolder(options.dataFolder);
    else if (options.HasFixedSteps())
        folder.emplace();
    constexpr float kEndingTime = 5;  // of a game that has just been left
    if (!FolderClaim::Take(kEndingTime)) {
        Tell(options, {"The game is already running.", "游戏已在运行。"});
        return 1;
    }
    // Opened only after the claim, so a second program that is turned away leaves the first one's
    // log alone.
    if (!options.HasFixedSteps()) LogFile::Open(Files::PersistentFolder() + "/log.txt");
    if (const std::string lack = FindLack(); !lack.empty()) {
        TellOfLack(options, lack);
        return 1;
    }

    if (!options.step.meeting.empty() && !Step::Join(options.step)) throw DataError{"Nobody keeps step there"};
    // Errors logged before this line don't count for the exit code.
    ErrorCheck::Begin(script ? script->ExpectedErrors() : std::vector<std::string>());
    if (!OpenDisplay(options)) return 1;
    HoldScreen(options);
    SystemEvents::Open();
    // A run that writes its sound to a file doesn't play it as well.
    if (Display::Kind() == DisplayKind::Window && options.soundFile.empty()) Audio::OpenDevice();
    if (options.isTimed) FrameTimes::Begin();
    BeginWorld(options);
    const bool isPlayed = RunFrames(options, script ? &*script : nullptr);
    if (options.isTimed) Log::Message("{0}", FrameTimes::Summary());
    // Must come before the display is closed, as the picture is taken from the screen's render
    // target.
    if (!options.pictureFile.empty()) RenderTarget::Screen()->SavePng(options.pictureFile);
    if (options.HasFixedSteps()) LogFingerprint();
    EndWorld();
    Step::Leave();
    // Sound, events and display are closed in the reverse order of their opening.
    Audio::CloseDevice();
    SystemEvents::Close();
    Display::Close();
    if (!isPlayed) TellOfLack(options, Files::ShippedFolder() + "/Assets");
    // End stands to the left of the ||, so that a played run without fixed steps also gets its
    // report, though errors don't change its exit code.
    const bool isFine = isPlayed && (ErrorCheck::End() || !options.HasFixedSteps());
    LogFile::Close();
    return isFine ? 0 : 1;
}
}  // namespace

int Program::Run(int argumentCount, char** arguments) {
    Classes::Complete();
    try {
        // Leaves out the first argument, the program's own name, so argumentCount must be at least
        // 1.
        auto options = ProgramOptions::Parse({arguments + 1, static_cast<size_t>(argumentCount - 1)});
        if (!options.isHelpWanted) return Play(options);
        Log::Message("{0}", ProgramOptions::Help());
        return 0;
    } catch (const DataError& error) {
        Log::Error("{0}. --help tells more.", error.text);
        // Tells wrong input from a run that began and failed, which returns 1.
        return 2;
    }
}

// Only sets a flag, so the round under way is finished before the loop looks at it.
void Program::Quit() { s_isQuitting = true; }

bool Program::IsFocused() { return s_isFocused; }

void Program::SetFocused(bool isFocused) {
    // Components hear of changes only, however often the same state is reported.
    if (isFocused == s_isFocused) return;
    s_isFocused = isFocused;
    // Keys let go while another window has the focus aren't reported here and would seem held down
    // for good.
    if (!isFocused) InputFeed::ReleaseAll();
    Display::SetWaitingForScreen(isFocused);
    TellAll([isFocused](Component* component) { component->WhenFocused(isFocused); });
}

void Program::SetPaused(bool isPaused) {
    // Unlike the focus, the pause isn't remembered, so a repeated call reaches the components
    // again.
    TellAll([isPaused](Component* component) { component->WhenPaused(isPaused); });
}
