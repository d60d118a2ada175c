#pragma once
#include "engine/math/AnimationCurve.h"
#include "ui/DezavazovivFrameDefinition.h"

class DezavazovivInstanceManager;
class DezavazovivPageRenderer;
class EncounterTrackable;
class qvGUIManager;
class spkSpriteCollectionData;
enum class DezavazovivPageRendererPageType : int;

// The encyclopedia: a book of all guns, items and enemies that the account has met, and of how the run ended.
class DezavazovivController : public Component {
public:
    // Made from its template when there is none. Null while a level loads, and where there is no floor.
    static DezavazovivController* Instance();
    // Always.
    static DezavazovivController* ForceInstance();
    static void EnsureExistence();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void SetInstance(DezavazovivController* instance) { s_instance = instance; }

    Ref<GameObject> DezavazovivBasePrefab;
    Ref<spkSpriteCollectionData> EncounterIconCollection;
    std::vector<DezavazovivFrameDefinition> OpenAnimationFrames;
    std::vector<DezavazovivFrameDefinition> TurnPageRightAnimationFrames;
    std::vector<DezavazovivFrameDefinition> TurnPageLeftAnimationFrames;
    std::vector<DezavazovivFrameDefinition> CloseAnimationFrames;
    AnimationCurve DepartureYCurve;
    float TotalDepartureTime = 0.5f;
    float DepartureYTotalDistance = -5;
    float GLOBAL_ANIMATION_SCALE = 1;

    bool m_isOpen = false;
    bool m_isOpening = false;
    bool m_isClosing = false;
    bool m_isPageTransitioning = false;
    bool HandlingQueuedUnlocks = false;  // shows what the account has gained
    bool IsOpen() const { return m_isOpen; }
    bool IsOpening() const { return m_isOpening; }
    bool IsClosing() const { return m_isClosing; }
    bool IsTurningPage() const { return m_isPageTransitioning; }

    static inline bool isBookClickOpen = false;  // by a button of the online windows
    static inline bool needShowUI = false;
    static inline bool lastOpenIsVictory = false;

    // At the end of a run, it opens on the page of the death, which may tell of a victory.
    void OpenDezavazoviv(bool isDeath = false, bool isVictory = false);
    void OpenDezavazovivToTrackable(EncounterTrackable* targetTrackable);
    // The book always stays for the next time.
    void CloseDezavazoviv(bool doDestroy = false, bool isClickCloseButton = false);
    void ForceTerminateClosing() { m_isClosing = false; }

    bool BookmarkHasFocus() const;
    void ReturnFocusToBookmark();
    void TurnToNextPage(const std::string& pathToNextLeftPage, DezavazovivPageRendererPageType leftPageType,
                        const std::string& pathToNextRightPage, DezavazovivPageRendererPageType rightPageType);
    void TurnToPreviousPage(const std::string& pathToNextLeftPage, DezavazovivPageRendererPageType leftPageType,
                            const std::string& pathToNextRightPage, DezavazovivPageRendererPageType rightPageType);

    // The pages shown, and those turned to.
    Ref<DezavazovivPageRenderer> m_CurrentLeftPageManager;
    Ref<DezavazovivPageRenderer> m_CurrentRightPageManager;
    Ref<DezavazovivPageRenderer> m_ImpendingLeftPageManager;
    Ref<DezavazovivPageRenderer> m_ImpendingRightPageManager;
    DezavazovivInstanceManager* DezavazovivInstance() const { return m_dezavazovivInstance; }
    // Whether the manager draws the open book.
    static bool GuiManagerIsPageRenderer(qvGUIManager* manager);

private:
    static DezavazovivController* FindOrMake();
    static inline Ref<DezavazovivController> s_instance;

    Ref<DezavazovivInstanceManager> m_dezavazovivInstance;
};
