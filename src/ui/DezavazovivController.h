#pragma once
#include "core/Overlays.h"
#include "engine/core/Dictionary.h"
#include "engine/math/AnimationCurve.h"
#include "ui/DezavazovivFrameDefinition.h"

class DezavazovivBookmarkController;
class DezavazovivInstanceManager;
class DezavazovivPageRenderer;
class EncounterDatabaseEntry;
class EncounterTrackable;
class EventBase;
class MeshRenderer;
class qvButton;
class qvControl;
class qvGUIManager;
class qvMouseEventArgs;
class qvTextureSprite;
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

    static inline bool isBookClickOpen = false;  // from the game, not from the pause menu
    static inline bool needShowUI = false;
    // Of what the collection of icons lacks.
    static constexpr const char* DezavazovivErrorSprite = "corpsebullet_idle_front_001";

    // At the end of a run, it opens on the page of the death, which may tell of a victory.
    void OpenDezavazoviv(bool isDeath = false, bool isVictory = false);
    void OpenDezavazovivToTrackable(EncounterTrackable* targetTrackable);
    // Before it opens on that page, as soon as the run is won.
    static void RecordVictory();
    // The book always stays for the next time.
    void CloseDezavazoviv(bool doDestroy = false, bool isClickCloseButton = false);
    // Whether a run has ended on its last page, over which nothing lies.
    static bool ShowsEndOfRun() { return s_instance && s_instance->m_isOpen && !s_instance->m_isMenuOpen; }
    void ForceTerminateClosing() { m_isClosing = false; }

    bool BookmarkHasFocus() const;
    // From what can be done with a thing to the thing, and from there to the tab.
    void TakeFocusBack();
    void TurnToNextPage(const std::string& pathToNextLeftPage, DezavazovivPageRendererPageType leftPageType,
                        const std::string& pathToNextRightPage, DezavazovivPageRendererPageType rightPageType);
    void TurnToPreviousPage(const std::string& pathToNextLeftPage, DezavazovivPageRendererPageType leftPageType,
                            const std::string& pathToNextRightPage, DezavazovivPageRendererPageType rightPageType);

    // The pages shown, and those turned to.
    Ref<DezavazovivPageRenderer> m_CurrentLeftPageManager;
    Ref<DezavazovivPageRenderer> m_CurrentRightPageManager;
    Ref<DezavazovivPageRenderer> m_ImpendingLeftPageManager;
    Ref<DezavazovivPageRenderer> m_ImpendingRightPageManager;
    // Those turned to while a page turns, else those shown.
    DezavazovivPageRenderer* BestInteractingLeftPageRenderer() const {
        return m_isPageTransitioning && m_ImpendingLeftPageManager ? m_ImpendingLeftPageManager
                                                                   : m_CurrentLeftPageManager;
    }
    DezavazovivPageRenderer* BestInteractingRightPageRenderer() const {
        return m_isPageTransitioning && m_ImpendingRightPageManager ? m_ImpendingRightPageManager
                                                                    : m_CurrentRightPageManager;
    }
    DezavazovivInstanceManager* DezavazovivInstance() const { return m_dezavazovivInstance; }
    // Makes the page at the first call; later ones refresh it. One that is made ahead of time stays hidden.
    DezavazovivPageRenderer* LoadPageUIAtPath(const std::string& path, DezavazovivPageRendererPageType pageType,
                                              bool isPreCache = false, bool isVictory = false);
    // Whether the manager draws the open book.
    static bool GuiManagerIsPageRenderer(qvGUIManager* manager);

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override { StartRoutine(PrecacheWhenReady()); }
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenFocused(bool isFocused) override { m_applicationFocus = isFocused; }

private:
    using PageType = DezavazovivPageRendererPageType;
    using Frames = std::vector<DezavazovivFrameDefinition>;
    struct PageTurn {
        bool isToNext = false;
        std::string leftPath, rightPath;
        PageType leftType{}, rightType{};
    };
    // The page scenes stand apart from each other, far from the floor.
    struct ParkingSlot {
        Vector3 place;
        bool isUsed = false;
    };

    static DezavazovivController* FindOrMake();

    // --- The book ---

    Routine PrecacheWhenReady();
    void PrecacheAllData();
    void HandleLoadNextLevel(Object* sender, EventBase* event);
    void OnCloseClicked(qvControl* control, qvMouseEventArgs* mouseEvent);
    MeshRenderer* MakePageQuad() const;
    void Park(DezavazovivPageRenderer* page);
    std::vector<DezavazovivPageRenderer*> ShownPages() const;

    static FreeRoutine OpenLastPageOnceClosed(bool isDeath, bool isVictory);
    static void ReportEndOfRun(bool isVictory);
    static void SaveEndOfRun(bool isVictory);
    void ReportDeath(bool isDeath) const;
    void OpenInternal(bool isDeath, bool isVictory, EncounterTrackable* target);
    void ShowLastEntry();
    Routine HandleOpenDezavazoviv(bool isDeath, bool isShortAnimation, Ref<EncounterTrackable> target);
    static FreeRoutine ShowCloseButtonAfter(float seconds);
    void HandleQueuedUnlocks();
    Routine HandleQueuedUnlocks_CR(std::vector<Ref<EncounterDatabaseEntry>> unlocks);
    Routine HandleCloseDezavazoviv(bool isClickCloseButton);

    // --- How it moves ---

    float GetAnimationLength(const Frames& frames) const;
    void SetFrame(const DezavazovivFrameDefinition& definition);
    Routine PlayFrames(Frames frames, bool isOpening);
    void TurnTo(PageTurn turn);
    Routine HandlePageTurn(PageTurn turn);
    void MakeImpendingCurrent();
    void SetQueuedTransition(PageTurn turn);
    Routine HandleCloseMotion();
    void PlacePages();
    void KeepPageUnderPointerOnTop() const;

    static inline Ref<DezavazovivController> s_instance;

    Ref<GameObject> m_dezavazovivBase;
    Ref<DezavazovivInstanceManager> m_dezavazovivInstance;
    Ref<qvButton> m_closeButton;
    Ref<qvTextureSprite> m_lowerImage, m_upperImage, m_thirdImage;  // the layers of the book
    Ref<MeshRenderer> m_pageQuad;                                   // is copied for each page
    Dictionary<PageType, Ref<DezavazovivPageRenderer>> m_extantPageMap;
    std::array<ParkingSlot, 12> m_parkingSlots;
    std::optional<PageTurn> m_queuedTurn;
    std::optional<DezavazovivFrameDefinition> m_currentFrameDefinition;
    float m_cachedCorePanelY = -1;  // where the book rests
    bool m_applicationFocus = true;
    bool m_isMenuOpen = false;  // not for the end of a run
    Overlay m_overlay;
};
