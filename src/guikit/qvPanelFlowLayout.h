/*
 * Declares the settings of a flow layout. Setters run PerformLayout when a value really changes,
 * and the panel's and children's signals reach it through HandleChange.
 */
#pragma once
#include "engine/Core.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"

class qvControl;
class qvPanel;

// Lines the controls of the panel on its object up, in rows or columns.
class qvPanelFlowLayout : public Component {
public:
    qvRectOffset borderPadding;
    // In rows, x lies between neighbors and y between rows; in columns it is the other way round.
    Vector2 itemSpacing;
    qvControlOrientation flowDirection = qvControlOrientation::Horizontal;
    bool hideClippedControls = false;  // those that reach beyond the panel
    // Values below 1 leave the panel's own size in charge.
    int maxLayoutSize = 0;             // of a row or column, in place of the panel's
    // Changes made through ExcludedControls or straight to this list don't start a layout; call
    // PerformLayout afterwards.
    std::vector<Ref<qvControl>> excludedControls;

    qvRectOffset BorderPadding() const { return borderPadding; }
    void SetBorderPadding(qvRectOffset value) { Change(borderPadding, value.Constrained()); }
    Vector2 ItemSpacing() const { return itemSpacing; }
    // Negative parts become zero: -5,8 is stored as 0,8.
    void SetItemSpacing(Vector2 value) { Change(itemSpacing, Vector2::Max(value, {})); }
    qvControlOrientation Direction() const { return flowDirection; }
    void SetDirection(qvControlOrientation value) { Change(flowDirection, value); }
    bool HideClippedControls() const { return hideClippedControls; }
    void SetHideClippedControls(bool value) { Change(hideClippedControls, value); }
    int MaxLayoutSize() const { return maxLayoutSize; }
    void SetMaxLayoutSize(int value) { Change(maxLayoutSize, value); }
    std::vector<Ref<qvControl>>& ExcludedControls() { return excludedControls; }

    void PerformLayout();
    // Signals of the panel.
    void OnControlAdded(qvControl* container, qvControl* child);
    void OnControlRemoved(qvControl* container, qvControl* child);
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    template <class T>
    void Change(T& field, T value) {
        if (field == value) return;
        field = value;
        PerformLayout();
    }
    // The arguments are ignored; the template only fits the events' differing value types. Add and
    // Remove must name the same T to match.
    template <class T>
    void HandleChange(qvControl* control, T value) {
        PerformLayout();
    }
    void ListenTo(qvControl* child, bool listen);

    Ref<qvPanel> m_panel;
};
