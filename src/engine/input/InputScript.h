#pragma once
#include <functional>
#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"

// Input written down beforehand, for runs without a player; Help() describes the notation.
class InputScript {
public:
    // Both throw DataError, with the file and the line, for what can't be read.
    static InputScript Open(const std::string& fileName);
    InputScript(std::istream& text, std::string fileName);

    // Feeds what is due in the coming frame; false when that is the script's last one.
    bool Advance();
    // Files that shall show the frame after the last Advance.
    const std::vector<std::string>& DuePictures() const { return m_duePictures; }
    // Unless the script says itself when to draw, only the last second before each picture is drawn.
    void DrawOnlyForPictures() { m_drawsOnlyForPictures = !m_saysWhenToDraw; }
    // Whether a playtest may go on from here, and the order that the script itself has for one.
    bool LetsPlay() const { return m_letsPlay; }
    const std::optional<std::string>& Playtest() const { return m_playtest; }
    // Parts of errors that shall turn up in the log.
    const std::vector<std::string>& ExpectedErrors() const { return m_expectedErrors; }

    // The game says that it has come to a state which scripts may wait for, such as "floor loaded".
    static void NoteState(const std::string& state);

    // The game's: logs an error for whatever can't be read or pressed on the screen, also for being too small on one
    // with so many dots per inch; 0 for any size.
    static inline std::function<void(int dotsPerInch)> CheckScreen;
    // The game's: the middle of a button with this name that can be pressed now, in pixels.
    static inline std::function<std::optional<Vector2>(const std::string& name)> FindButton;
    // The game's: where the nearest enemy is on the screen, in pixels; nothing when there is none.
    static inline std::function<std::optional<Vector2>()> FindEnemy;

    static std::string Help();

private:
    struct Step {
        int frame;
        std::function<void(InputScript& script)> run;
        bool isPicture = false;
    };
    // What follows a wait; its frames are counted from the end of the waiting.
    struct Section {
        std::string awaitedState;
        std::vector<Step> steps;
    };
    class Reader;

    bool IsWaiting();
    bool IsPictureNear() const;

    std::string m_fileName;
    std::vector<Section> m_sections;
    std::vector<std::string> m_expectedErrors;
    std::vector<std::string> m_duePictures;
    size_t m_section = 0, m_step = 0;
    int m_frame = 0;
    int m_framesWaited = 0;
    bool m_saysWhenToDraw = false, m_drawsOnlyForPictures = false;
    bool m_isDrawing = true;
    bool m_letsPlay = true;
    std::optional<std::string> m_playtest;
    bool m_isAiming = false;
    bool m_hasEnded = false;
};
