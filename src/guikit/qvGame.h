#pragma once
#include "core/Question.h"
#include "core/StringTableManagerTombrelSupportedLanguages.h"

class Camera;
class TextAsset;
class qvGUIManager;
class qvLanguageManager;

// What the kit asks of the game.
namespace qvGame {
inline constinit Question<bool()> IsShuttingDown([] { return false; });

// --- Texts ---

inline constinit Question<StringTableManagerTombrelSupportedLanguages()> CurrentLanguage([] {
    return StringTableManagerTombrelSupportedLanguages::ENGLISH;
});
// The kit's own texts, and the English ones that stand in for missing ones.
inline constinit Question<TextAsset*()> Texts([]() -> TextAsset* { return nullptr; });
inline constinit Question<TextAsset*()> BackupTexts([]() -> TextAsset* { return nullptr; });
inline constinit Question<std::string(const std::string& key)> ItemsText([](const std::string& key) { return key; });
// For controls whose own screen has none.
inline constinit Question<qvLanguageManager*()> CommonLanguages([]() -> qvLanguageManager* { return nullptr; });

// --- The picture ---

// That through which players see the world; null while there is none.
inline constinit Question<Camera*()> WorldCamera([]() -> Camera* { return nullptr; });
// The screen's pixels for one of the game's, and how much larger the world is shown now.
inline constinit Question<float()> PixelSize([] { return 3.0f; });
inline constinit Question<float()> Zoom([] { return 1.0f; });
// Whether players see these controls while they play.
inline constinit Question<bool(const qvGUIManager& manager)> IsHud([](const qvGUIManager&) { return false; });
// From a place on the screen to one on the controls' own picture, where they are shown in a page of the book.
inline constinit Question<Vector2(qvGUIManager* manager, Vector2 position)> ToPage([](qvGUIManager*, Vector2 position) {
    return position;
});

// --- Players ---

// How high letters must be at least, in pixels.
inline constinit Question<float()> SmallestCapitals([] { return 0.0f; });
// A player with a pad doesn't point at things, one with keys does so when he moves the mouse.
inline constinit Question<bool(bool hasMouseMoved)> IsPointing([](bool) { return true; });
}  // namespace qvGame
