/*
 * Turns the bindings of an action into one value a frame and edits the list of them. The set that
 * owns the actions drives this: it lets the listening action look for a new binding, then has the
 * actions read theirs, and last the two-axis actions combine the results. Which action listens is
 * kept in the set, so there is one at most.
 */
#include "engine/input/PlayerAction.h"

#include "engine/input/PlayerActionSet.h"

namespace {
bool IsOfDevice(BindingSourceType type) {
    return type == BindingSourceType::DeviceBindingSource || type == BindingSourceType::UnknownDeviceBindingSource;
}
}  // namespace

PlayerAction::PlayerAction(PlayerActionSet* owner, std::string name) : m_owner(owner), m_name(std::move(name)) {
    // The set keeps this address, and the order of construction becomes the order in which its
    // actions advance.
    owner->m_actions.push_back(this);
}

bool PlayerAction::HasBinding(const BindingSource& binding) const {
    return std::ranges::count(m_bindings, binding) > 0;
}

void PlayerAction::AddBinding(BindingSource binding) {
    if (!HasBinding(binding)) m_bindings.push_back(std::move(binding));
}

void PlayerAction::AddDefaultBinding(BindingSource binding) {
    if (!IsDefault(binding)) m_defaultBindings.push_back(binding);
    AddBinding(std::move(binding));
}

void PlayerAction::RemoveBinding(const BindingSource& binding) { std::erase(m_bindings, binding); }

void PlayerAction::ClearBindingsOfType(BindingSourceType type) {
    std::erase_if(m_bindings, [type](const BindingSource& binding) { return binding.type == type; });
}

void PlayerAction::ClearSpecificBindingByType(int index, std::initializer_list<BindingSourceType> types) {
    for (auto binding = m_bindings.begin(); binding != m_bindings.end(); ++binding) {
        // Only bindings of a wanted type count the index down. With index 1 the first match makes
        // it 0 and stays, and the second is erased; an index past the last match erases nothing.
        if (std::ranges::count(types, binding->type) == 0 || index-- > 0) continue;
        m_bindings.erase(binding);
        return;
    }
}

void PlayerAction::SetBindingOfTypeByNumber(const BindingSource& binding, BindingSourceType type, int index,
                                            const std::function<void(PlayerAction*, const BindingSource&)>& onAdded) {
    auto isOther = [type](const BindingSource& other) { return IsOfDevice(other.type) != IsOfDevice(type); };
    // The partition moves the other family to the front and keeps the order within both, so the
    // index counts places in this family alone.
    auto firstOfFamily = std::ranges::stable_partition(m_bindings, isOther).begin();
    std::vector<BindingSource> family(firstOfFamily, m_bindings.end());
    m_bindings.erase(firstOfFamily, m_bindings.end());
    if (index >= 0 && index < std::ssize(family))
        family[index] = binding;
    else
        family.push_back(binding);
    // Going through AddBinding drops duplicates: with E and F bound, putting E at place 1 gives E
    // twice, and one E remains.
    for (BindingSource& member : family) AddBinding(std::move(member));
    if (onAdded) onAdded(this, binding);
}

void PlayerAction::ListenForBinding() {
    m_owner->m_listening = this;
    m_listener = {};
}

void PlayerAction::StopListeningForBinding() {
    if (IsListeningForBinding()) m_owner->m_listening = nullptr;
}

bool PlayerAction::IsListeningForBinding() const { return m_owner->m_listening == this; }

void PlayerAction::Listen() {
    std::optional<BindingSource> found = m_listener.Find(ListenOptions);
    if (!found) return;
    // A refusal leaves the action listening, so the search goes on in the next frame.
    if (ListenOptions.OnBindingFound && !ListenOptions.OnBindingFound(this, *found)) return;
    StopListeningForBinding();
    AddBinding(*found);
    auto isSameType = [&](const BindingSource& binding) { return binding.type == found->type; };
    int allowed = ListenOptions.MaxAllowedBindingsPerType;
    // New bindings go to the end, so place 0 holds the oldest. With 2 allowed and A and B bound, C
    // makes three and A goes.
    if (allowed > 0 && std::ranges::count_if(m_bindings, isSameType) > allowed)
        ClearSpecificBindingByType(0, {found->type});
    if (ListenOptions.OnBindingAdded) ListenOptions.OnBindingAdded(this, *found);
}

void PlayerAction::AdvanceBindings() {
    float strongest = 0;
    m_activeType = BindingSourceType::None;
    for (const BindingSource& binding : m_bindings) {
        if (m_isIgnored[static_cast<int>(binding.type)] || m_owner->IsForceDisabled()) continue;
        float value = binding.Value(m_owner->Device(), m_isRaw);
        // On a tie the earlier binding stays the active one. Ignored or disabled bindings leave
        // the strongest at 0, which still goes to Advance below.
        if (value <= strongest) continue;
        strongest = value;
        m_activeType = binding.type;
    }
    Advance(strongest);
}

PlayerTwoAxisAction::PlayerTwoAxisAction(PlayerActionSet* owner, PlayerAction& negativeX, PlayerAction& positiveX,
                                         PlayerAction& negativeY, PlayerAction& positiveY)
    : m_negativeX(negativeX), m_positiveX(positiveX), m_negativeY(negativeY), m_positiveY(positiveY) {
    owner->m_twoAxisActions.push_back(this);
}

void PlayerTwoAxisAction::Advance() {
    Vector2 value(m_positiveX.Value() - m_negativeX.Value(), m_positiveY.Value() - m_negativeY.Value());
    // Right and up both at 1 give a length of about 1.41, which is cut to about (0.71, 0.71), so
    // diagonals are no stronger than straight directions.
    m_value = Vector2::ClampMagnitude(value, 1);
    AdvancePress(m_value.Magnitude() > m_stateThreshold);
}
