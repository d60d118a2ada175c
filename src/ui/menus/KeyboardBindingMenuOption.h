#pragma once
#include "engine/Core.h"
#include "engine/input/BindingSource.h"
#include "engine/input/KeyCode.h"

class OrvikInput;
class PlayerAction;
class qvButton;
class qvControl;
class qvLabel;
class qvMouseEventArgs;
enum class TombrelActionsTombrelActionType : int;

// A line of the page of bindings: an action, and the two keys or buttons that do it. Clicked, one of the two waits for
// another one; the key Delete takes it away.
class KeyboardBindingMenuOption : public Component {
public:
    Ref<qvLabel> CenterColumnLabel;
    Ref<qvLabel> CommandLabel;  // names the action
    Ref<qvButton> KeyButton;
    Ref<qvButton> AltKeyButton;
    Ref<qvLabel> AltAlignLabel;  // heads the column of AltKeyButton
    TombrelActionsTombrelActionType ActionType{};
    bool IsControllerMode = false;  // shows the buttons of a pad
    bool NonBindable = false;       // only shows them
    // Of a pad, instead of what is bound.
    std::string OverrideKeyString;
    std::string OverrideAltKeyString;
    // Of what isn't an action, but a button over the game: the key and the pad's control that press it.
    KeyCode FixedKey = KeyCode::None;
    InputControlType FixedControl = InputControlType::None;
    std::string FixedCaption, FixedPadCaption;

    void Initialize();
    void ListenToButtons();
    // The keys lead up to a control, or to the line before.
    void LeadFrom(qvControl* above);
    void LeadFrom(const KeyboardBindingMenuOption* previous);
    void StopListening() const;

    void EachFrame() override;

private:
    void KeyClicked(qvControl* source, qvMouseEventArgs* args) { Capture(0); }
    void AltKeyClicked(qvControl* source, qvMouseEventArgs* args) { Capture(1); }
    void Capture(int slot);
    Routine WaitForBinding();
    bool OnBindingFound(PlayerAction* action, const BindingSource& binding, int slot);
    void OnBindingAdded();
    // The keys, or the buttons of a pad, that do it now.
    std::vector<BindingSource> Bound() const;
    // Another line takes one of this one's. Left without any, it gets what that one gives up. Says what becomes of it.
    std::string MakeDoWith(const std::optional<BindingSource>& replaced);
    void Clear(int slot);

    static OrvikInput* GetBestInputInstance();
    PlayerAction* Action() const;
    static std::string KeysOfDirections(std::span<const TombrelActionsTombrelActionType> directions);
    void InitializeController();
    void InitializeKeyboard();
    void InitializeFixed();
    void ShareKeys() const;
    void Show(const std::string& primary, const std::string& alternate);

    bool m_hasCaptured = false;  // since it was clicked
};
