/*
 * Tells others what happens to a control: the components beside it through Signal, and whoever has
 * added a handler to its events. Input then climbs by calling the same method on the parent, with
 * the same args, so a use at one level silences Tell and TellOfDrag further up. Changes of
 * opacity, colour, visibility and the enabled state go down to the children instead. State that
 * handlers may ask for, such as focus or hovering, is mostly brought up to date before they are
 * told.
 */
#include "engine/input/KeyCode.h"
#include "engine/scene/Messages.h"
#include "guikit/qvControl.h"
#include "guikit/qvGUIManager.h"

PROPERTIES(qvControl, Position, IsVisible, IsEnabled, Opacity);
EVENTS(qvControl, ControlAdded, ControlRemoved, GotFocus, EnterFocus, LostFocus, LeaveFocus, ControlShown,
       ControlHidden, ControlClippingChanged, TabIndexChanged, PositionChanged, SizeChanged, ColorChanged,
       IsVisibleChanged, IsEnabledChanged, OpacityChanged, AnchorChanged, LanguageChanged, PivotChanged, ZOrderChanged);
EVENTS(qvControl, DragStart, DragEnd, DragDrop, DragEnter, DragLeave, DragOver, KeyPress, KeyDown, KeyUp, MultiTouch,
       MultiTouchEnd, MouseEnter, MouseMove, MouseHover, MouseLeave, MouseDown, MouseUp, MouseWheel, Click, DoubleClick,
       ResolutionChangedPostLayout);

void qvControl::RemoveEventHandlers(const std::string& eventName) {
    // Clears the handlers of everyone, a qvControlKeyBinding on KeyDown among them. A name without
    // an event does nothing.
    if (const EventMember* event = Members::FindEvent(GetClass(), eventName)) event->In(this).Clear();
}
void qvControl::RemoveAllEventHandlers() {
    for (const EventMember* event : Members::EventsOf(GetClass())) event->In(this).Clear();
}

// --- Signals ---

bool qvControl::Signal(const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    return Signal(gameObject(), eventName, arguments);
}

bool qvControl::Signal(GameObject* target, const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    if (!allowSignalEvents || !target || m_shutdownInProgress) return false;
    auto listens = [&](const Ref<Component>& component) {
        // The control itself is left out: a signal named after one of its own methods, such as
        // OnClick, would call that method, which signals again, without end.
        return component && component != this && component->IsEnabled();
    };
    // Looks before the arguments are put together, as many controls have nobody beside them who
    // listens.
    if (std::ranges::none_of(target->Components(), listens)) return false;
    std::vector<AnyValue> values(arguments);
    // Listeners find the sender first, whether or not the caller gave it: {5} becomes {this, 5},
    // and {this, 5} stays.
    if (values.empty() || values[0].GetObject() != this) values.insert(values.begin(), this);
    bool wasHeard = false;
    // A copy, since a listener may add or remove components while the loop runs. Each is asked
    // again below whether it listens, because an earlier one may have disabled it.
    std::vector<Ref<Component>> components = target->Components();
    for (const Ref<Component>& component : components)
        if (listens(component) && Messages::Call(component, eventName, Messages::Arguments(values))) wasHeard = true;
    return wasHeard;
}

bool qvControl::SignalHierarchy(const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    // Stops at the first object where somebody heard it, though all listeners on that object get
    // it.
    for (Transform* at = transform(); at; at = at->Parent())
        if (Signal(at->gameObject(), eventName, arguments)) return true;
    return false;
}

// --- Input and focus: a used event still goes up, but nobody hears of it any more ---

template <class E, class Args>
void qvControl::Tell(const char* eventName, E& event, Args* args) {
    // Looked at only once: a component that uses the args in the signal doesn't keep them from the
    // handlers of this control, only from the parents.
    if (args->Used) return;
    Signal(eventName, {this, args});
    event(this, args);
}

// Unlike Tell, looks again after the signal, so a component can keep a drag from the handlers of
// the same control.
template <class E>
void qvControl::TellOfDrag(const char* eventName, E& event, qvDragEventArgs* args) {
    if (!args->Used) Signal(eventName, {this, args});
    if (!args->Used) event(this, args);
}

void qvControl::OnDragStart(qvDragEventArgs* args) {
    TellOfDrag("OnDragStart", DragStart, args);
    if (m_parent) m_parent->OnDragStart(args);
}
void qvControl::OnDragEnd(qvDragEventArgs* args) {
    TellOfDrag("OnDragEnd", DragEnd, args);
    if (m_parent) m_parent->OnDragEnd(args);
}
void qvControl::OnDragDrop(qvDragEventArgs* args) {
    TellOfDrag("OnDragDrop", DragDrop, args);
    if (m_parent) m_parent->OnDragDrop(args);
}
void qvControl::OnDragEnter(qvDragEventArgs* args) {
    TellOfDrag("OnDragEnter", DragEnter, args);
    if (m_parent) m_parent->OnDragEnter(args);
}
void qvControl::OnDragLeave(qvDragEventArgs* args) {
    TellOfDrag("OnDragLeave", DragLeave, args);
    if (m_parent) m_parent->OnDragLeave(args);
}
void qvControl::OnDragOver(qvDragEventArgs* args) {
    TellOfDrag("OnDragOver", DragOver, args);
    if (m_parent) m_parent->OnDragOver(args);
}

void qvControl::OnMultiTouchEnd() {
    // Has no args that could be used, so it's told all the way up.
    Signal("OnMultiTouchEnd", {this});
    MultiTouchEnd(this);
    if (m_parent) m_parent->OnMultiTouchEnd();
}
void qvControl::OnMultiTouch(qvTouchEventArgs* args) {
    Tell("OnMultiTouch", MultiTouch, args);
    if (m_parent) m_parent->OnMultiTouch(args);
}

void qvControl::OnMouseEnter(qvMouseEventArgs* args) {
    // Set whether or not the args are used, and on the parents too, as the call climbs. When the
    // mouse goes from one child to another, the leaving has to be told before the entering, or
    // their parent would end up as not hovered.
    m_isMouseHovering = true;
    Tell("OnMouseEnter", MouseEnter, args);
    if (m_parent) m_parent->OnMouseEnter(args);
}
void qvControl::OnMouseLeave(qvMouseEventArgs* args) {
    m_isMouseHovering = false;
    Tell("OnMouseLeave", MouseLeave, args);
    if (m_parent) m_parent->OnMouseLeave(args);
}
void qvControl::OnMouseMove(qvMouseEventArgs* args) {
    Tell("OnMouseMove", MouseMove, args);
    if (m_parent) m_parent->OnMouseMove(args);
}
void qvControl::OnMouseHover(qvMouseEventArgs* args) {
    Tell("OnMouseHover", MouseHover, args);
    if (m_parent) m_parent->OnMouseHover(args);
}
void qvControl::OnMouseWheel(qvMouseEventArgs* args) {
    Tell("OnMouseWheel", MouseWheel, args);
    if (m_parent) m_parent->OnMouseWheel(args);
}
void qvControl::OnMouseDown(qvMouseEventArgs* args) {
    // Before the telling, so that handlers find the focus in place. A child that has just taken it
    // keeps it when the press climbs to the parent, which then contains the focus.
    if (IsInteractive() && IsEnabled() && IsVisible() && CanFocus() && !ContainsFocus()) Focus(true);
    Tell("OnMouseDown", MouseDown, args);
    if (m_parent) m_parent->OnMouseDown(args);
}
void qvControl::OnMouseUp(qvMouseEventArgs* args) {
    Tell("OnMouseUp", MouseUp, args);
    if (m_parent) m_parent->OnMouseUp(args);
}
void qvControl::OnClick(qvMouseEventArgs* args) {
    Tell("OnClick", Click, args);
    if (m_parent) m_parent->OnClick(args);
}
// Where nobody waits for two, the second click is one like the first: who clicks quickly wants as many.
void qvControl::OnDoubleClick(qvMouseEventArgs* args) {
    // Only handlers of the event count here, not components that would hear the signal. Each
    // parent decides anew: below a parent without handlers, a child can get a double click while
    // the parent gets a click.
    if (DoubleClick.IsEmpty()) return OnClick(args);
    Tell("OnDoubleClick", DoubleClick, args);
    if (m_parent) m_parent->OnDoubleClick(args);
}

void qvControl::OnKeyPress(qvKeyEventArgs* args) {
    // A control that isn't interactive stays silent, but the key still goes on to its parent.
    if (IsInteractive()) Tell("OnKeyPress", KeyPress, args);
    if (m_parent) m_parent->OnKeyPress(args);
}
void qvControl::OnKeyDown(qvKeyEventArgs* args) {
    if (IsInteractive()) {
        // Comes before the telling: when the focus moves, the args are used, so nobody hears of
        // the key and no parent moves the focus once more.
        if (args->KeyCode == KeyCode::Tab && !args->Used) OnTabKeyPressed(args);
        Tell("OnKeyDown", KeyDown, args);
    }
    if (m_parent) m_parent->OnKeyDown(args);
}
void qvControl::OnKeyUp(qvKeyEventArgs* args) {
    if (IsInteractive()) {
        // Told even when used, unlike the press, so whoever keeps track of a held key learns that
        // it was let go.
        Signal("OnKeyUp", {this, args});
        KeyUp(this, args);
    }
    if (m_parent) m_parent->OnKeyUp(args);
}

void qvControl::OnEnterFocus(qvFocusEventArgs* args) {
    // Stays with this control and doesn't climb, unlike OnGotFocus.
    Signal("OnEnterFocus", {this, args});
    EnterFocus(this, args);
}
void qvControl::OnLeaveFocus(qvFocusEventArgs* args) {
    Signal("OnLeaveFocus", {this, args});
    LeaveFocus(this, args);
}
void qvControl::OnGotFocus(qvFocusEventArgs* args) {
    Tell("OnGotFocus", GotFocus, args);
    if (m_parent) m_parent->OnGotFocus(args);
}
void qvControl::OnLostFocus(qvFocusEventArgs* args) {
    Tell("OnLostFocus", LostFocus, args);
    if (m_parent) m_parent->OnLostFocus(args);
}

// --- Changes ---

void qvControl::OnControlAdded(qvControl* child) {
    Invalidate();
    ControlAdded(this, child);
    Signal("OnControlAdded", {this, child});
}
void qvControl::OnControlRemoved(qvControl* child) {
    Invalidate();
    ControlRemoved(this, child);
    Signal("OnControlRemoved", {this, child});
}

void qvControl::OnOpacityChanged() {
    Invalidate();
    OpacityChanged(this, Opacity());
    // Runs over the live list and not a copy, so handlers of this event mustn't add or remove
    // children.
    for (qvControl* child : m_controls)
        if (child) child->OnOpacityChanged();
}
void qvControl::OnColorChanged() {
    Invalidate();
    ColorChanged(this, color);
    for (qvControl* child : m_controls)
        if (child) child->OnColorChanged();
}
void qvControl::OnZOrderChanged() {
    ZOrderChanged(this, zindex);
    Invalidate();
}
void qvControl::OnTabIndexChanged() {
    Invalidate();
    TabIndexChanged(this, tabIndex);
}
void qvControl::OnControlClippingChanged() {
    ControlClippingChanged(this, m_isControlClipped);
    Signal("OnControlClippingChanged", {this, m_isControlClipped});
}

void qvControl::OnIsVisibleChanged() {
    bool isShown = IsVisible();
    // Asks only about this control, as each child does the same when its turn comes below.
    // OnIsEnabledChanged asks about the children as well and takes the focus from them at once.
    if (!isShown && HasFocus()) qvGUIManager::SetFocus(nullptr);
    Signal("OnIsVisibleChanged", {this, isShown});
    IsVisibleChanged(this, isShown);
    // A copy, as handlers may change the children. They are all told before this control says that
    // it was shown or hidden.
    std::vector<Ref<qvControl>> children = m_controls;
    for (qvControl* child : children)
        if (child) child->OnIsVisibleChanged();
    (isShown ? ControlShown : ControlHidden)(this, isShown);
    Signal(isShown ? "OnControlShown" : "OnControlHidden", {this, isShown});
    Invalidate();
    if (isShown) DoAutoFocus();
}

void qvControl::OnIsEnabledChanged() {
    if (m_shutdownInProgress) return;
    bool canBeUsed = IsEnabled();
    if (!canBeUsed && ContainsFocus()) qvGUIManager::SetFocus(nullptr);
    Invalidate();
    Signal("OnIsEnabledChanged", {this, canBeUsed});
    IsEnabledChanged(this, canBeUsed);
    std::vector<Ref<qvControl>> children = m_controls;
    for (qvControl* child : children)
        if (child) child->OnIsEnabledChanged();
    // Can be called in either state, as it checks for itself whether the control is enabled.
    DoAutoFocus();
}
