#pragma once
#include "engine/Core.h"
#include "engine/input/BindingSource.h"
#include "input/Vibration.h"

// How close to an axis, or to a diagonal, a direction snaps to it; in degrees.
struct MagnetAngles {
    float movementCardinal = 10;
    float movementOrdinal = 5;
    float aimCardinal = 5;
    float aimOrdinal = 5;
};

class InputDevice;
class PlayerController;
class TombrelActions;
enum class GameOptionsControllerSymbology : int;
enum class TombrelActionsTombrelActionType : int;

ENUM(OrvikInputAutoAim, AutoAim = 0, SuperAutoAim = 1);

// An action whose presses are kept for a while, until somebody takes them.
struct OrvikInputBufferedInput {
    TombrelActionsTombrelActionType Control{};
    float BufferTime = 0.3f;
};

// What one player does with pad, keys and fingers. A press that comes a little early still counts: it waits, and
// whoever acts on it consumes it. Also chooses the players' devices, keeps their bindings and lets their pads vibrate.
class OrvikInput : public Component {
public:
    using AutoAim = OrvikInputAutoAim;
    using BufferedInput = OrvikInputBufferedInput;
    using ControllerSymbology = GameOptionsControllerSymbology;
    using TombrelActionType = TombrelActionsTombrelActionType;

    AutoAim autoAimMode = AutoAim::AutoAim;
    bool showCursor = false;
    MagnetAngles magnetAngles;
    float controllerAutoAimDegrees = 15;
    float controllerSuperAutoAimDegrees = 25;
    float controllerFakeSemiAutoCooldown = 0.25f;
    // An action is in one of the two or in none. Holds are consumed when they begin and when they end.
    std::vector<BufferedInput> PressActions;
    std::vector<BufferedInput> HoldActions;

    // --- The players' instances ---

    // Copied from player 0's when there is none yet.
    static OrvikInput* GetInstanceForPlayer(int id);
    static bool HasInstanceForPlayer(int id);
    static OrvikInput* PrimaryPlayerInstance();
    static OrvikInput* SecondaryPlayerInstance();
    // Of the player who has keyboard, mouse and touch screen.
    static OrvikInput* InstanceAtScreen();
    static PlayerController* PlayerAtScreen();
    // Player 0's, for menus without players.
    static OrvikInput* PlayerlessInstance();

    // Null until the first frame, and while they are being made anew.
    TombrelActions* ActiveActions() const { return m_activeTombrelActions; }
    BindingSourceType GetLastInputType() const;
    // The touch screen counts as such, so this is always so.
    bool IsKeyboardAndMouse(bool includeNone = false) const { return true; }
    bool HasMouse() const { return true; }
    Vector2 MousePosition() const;

    // --- Presses that wait ---

    bool GetButtonDown(TombrelActionType controlType) const;
    void ConsumeButtonDown(TombrelActionType controlType);
    // Of a hold whose beginning was consumed: whether it goes on, and whether it has ended.
    bool GetButton(TombrelActionType controlType) const;
    bool GetButtonUp(TombrelActionType controlType) const;
    void ConsumeButtonUp(TombrelActionType controlType);
    void ConsumeAll(TombrelActionType controlType);
    static void ConsumeAllAcrossInstances(TombrelActionType controlType);
    void Flush();
    static void FlushAll();

    // --- Menus and dialogues, in this frame ---

    bool MenuInteractPressed() const;
    bool WasAdvanceDialoguePressed() const;
    // Also tells whether it was a touch, which shall do nothing else.
    bool WasAdvanceDialoguePressed(bool& suppressThisClick) const;
    // Of the active device when none is given.
    static bool WasSelectPressed(const InputDevice* device = nullptr);
    static bool WasCancelPressed(const InputDevice* device = nullptr);

    // --- Settings of all players ---

    static AutoAim AutoAimMode();
    static void SetAutoAimMode(AutoAim value);
    static bool ShowCursor();
    static void SetShowCursor(bool value);
    static const ::MagnetAngles& MagnetAngles();
    // With the player's own factor.
    static float ControllerAutoAimDegrees();
    static float ControllerSuperAutoAimDegrees();
    static float ControllerFakeSemiAutoCooldown();

    // --- Vibration: the strongest wins ---

    static inline bool AllowPausedRumble = false;
    void SetVibration(float largeMotor, float smallMotor);
    void DoVibration(Vibration::Time time, Vibration::Strength strength);
    void DoVibration(float time, Vibration::Strength strength);
    void DoVibration(Vibration::Time time, float largeMotor, float smallMotor);
    void DoScreenShakeVibration(float time, float magnitude);
    // For this frame.
    void DoSustainedVibration(Vibration::Strength strength);
    void DoSustainedVibration(float largeMotor, float smallMotor);
    static void DoVibrationForAllPlayers(Vibration::Time time, Vibration::Strength strength);
    static void DoVibrationForAllPlayers(Vibration::Time time, float largeMotor, float smallMotor);
    static void DoSustainedScreenShakeVibration(float magnitude);

    // --- Devices and bindings ---

    static void DoStartupAssignmentOfControllers(int lastActiveDeviceIndex = -1);
    // The given device, or the one that was used last, goes to the primary player.
    static void ReassignAllControllers(InputDevice* overrideLastActiveDevice = nullptr);
    // Two players on one device keep their pads when others come and go. The players whose pads are gone.
    static std::vector<int> KeepControllers();
    // Whether the pad with which he plays is gone.
    bool HasLostPad() const;
    // The pad that the player used last; null when he used keys, the mouse or his fingers.
    InputDevice* LastUsedPad() const;
    // Of two players on one device, only one has keyboard, mouse and touch screen.
    bool HasKeyboard() const;
    static bool IsPad(const InputDevice& device);
    static bool IsPadAttached();
    static void ReassignPlayerPort(int playerID, int portNum);
    static int GetDeviceIndex(const InputDevice* device);
    static void TryLoadBindings(int playerNum, TombrelActions* actions);
    static void ForceLoadBindingInfoFromOptions();
    static void SaveBindingInfoToOptions();
    static void SavePlayerlessBindingsToOptions();
    static void ResetBindingsToDefaults();
    static void OnLanguageChanged();

    // Whose pictures stand for a player's buttons.
    static ControllerSymbology GetCurrentSymbology(int id);
    static ControllerSymbology PlayerOneCurrentSymbology() { return GetCurrentSymbology(0); }
    static ControllerSymbology PlayerTwoCurrentSymbology() { return GetCurrentSymbology(1); }

    void WhenCreated() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    struct PressAction {
        BufferedInput input;
        float timer = 0;  // since the press
    };
    // Somebody takes the press, then asks whether it is still held, and takes the release.
    struct HoldAction {
        BufferedInput input;
        bool held = true;
        float upTimer = 0;  // since the release
        bool consumedDown = false, consumedUp = false;
    };
    struct TimedVibration {
        float timer, largeMotor, smallMotor;
    };

    // In real time, so that a press counts as long in slow motion.
    void BufferPresses();
    void BufferHolds();
    bool IsRegistered(const std::vector<BufferedInput>& inputs, TombrelActionType controlType) const;
    // The oldest one; null when there is none.
    const PressAction* FindPress(TombrelActionType controlType) const;
    const HoldAction* FindHold(TombrelActionType controlType) const;
    HoldAction* FindHold(TombrelActionType controlType) {
        return const_cast<HoldAction*>(std::as_const(*this).FindHold(controlType));
    }
    // The same, and says so when the type isn't registered as a hold.
    const HoldAction* FindRegisteredHold(TombrelActionType controlType, std::string_view caller) const;

    void CheckForActionInitialization();
    void AssignActionsDevice();
    void ShareDevices();
    static InputDevice* PadOf(int playerID);
    static void MakeMissingActions();
    static void DestroyAllActions();
    static FreeRoutine AssignPlayerTwoToNextActiveDevice();
    bool IsPrimaryPlayers() const;

    static inline std::map<int, Ref<OrvikInput>> s_instances;
    int m_playerID = 0;
    Ref<TombrelActions> m_activeTombrelActions;
    Ref<InputDevice> m_pad;                   // with which he plays; also after it is gone
    std::vector<PressAction> m_pressActions;  // oldest first
    std::vector<HoldAction> m_holdActions;
    std::vector<TimedVibration> m_currentVibrations;
    float m_sustainedLargeVibration = 0, m_sustainedSmallVibration = 0;
    Ref<InputDevice> m_vibratingDevice;
};
