#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class Camera;
class Image;
class TombrelActions;
class qvControl;
class qvPanel;
class qvSprite;
enum class PlayableCharacters : int;

// The screen on which a character is chosen: they stand in a row under the night sky, and an arrow points at one.
class CharacterSelectController : public Component {
public:
    int startCharacter = 1;
    std::vector<Ref<GameObject>> playerArrows;  // one a character, from left to right
    std::vector<std::string> playerPrefabPaths;
    Ref<Camera> uiCamera;
    Ref<Transform> pterodactylVFX;
    std::vector<Ref<qvSprite>> groundWinds;
    std::vector<Ref<qvSprite>> skyWinds;
    Ref<Image> FadeImage;

    // Paths of the players' templates.
    static std::string GetCharacterPathFromQuickStart();

    int currentSelected = 0;
    Ref<TombrelActions> activeActions;  // without them, keys and pointer still work
    void HandleShiftLeft() { Shift(-1); }
    void HandleShiftRight() { Shift(1); }
    void ForceSelect(int index);
    void HandleSelect();
    void Do();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void Shift(int step);
    void HandlePointer();
    void HandleKeys();
    int FindCharacterAt(Vector2 pointer) const;
    Routine Transition(Ref<GameObject> oldArrow, Ref<GameObject> newArrow);
    Routine Unroll(Ref<qvPanel> panel);
    void ResolutionChangedPanel(qvControl* newTextPanel, Vector3 before, Vector3 after);
    void KeepLaidOut(qvPanel* panel);
    Routine Begin(float delay);
    Routine LerpFadeAlpha(float startAlpha, float targetAlpha, float duration);

    Routine HandleWinds(const std::vector<Ref<qvSprite>>& winds, int minPause, int maxPause);
    Routine HandlePterodactyl();

    GameObject* CurrentArrow() const { return playerArrows[currentSelected]; }

    int m_queuedChange = 0;  // came while the arrow was on its way
    bool m_isTransitioning = false;
    bool m_isInitialized = false;
    Dictionary<const GameObject*, Ref<qvPanel>> arrowToTextPanelMap;
    Vector2 m_lastMousePosition;
    int m_lastMouseSelected = -1;
};
