/*
 * Keeps a widget's mesh until something marks it stale, then draws it anew when it is next asked
 * for. Several changes before that cost one drawing.
 */
#include "engine/widgets/Widget.h"

#include "engine/gfx/Material.h"
#include "engine/widgets/Canvas.h"

CLASS(Widget, LayoutRect, color, material, takesPointers);

void Widget::SetColor(const Color& value) { Change(color, value); }
void Widget::SetAlpha(float alpha) { SetColor({color.r, color.g, color.b, alpha}); }
void Widget::SetMaterial(Material* value) { Change(material, value); }

void Widget::WhenEnabled() { Canvas::MarkAllChanged(); }
void Widget::WhenDisabled() { Canvas::MarkAllChanged(); }

void Widget::MarkChanged() {
    m_isStale = true;
    if (m_canvas) m_canvas->MarkPictureChanged();
}

const WidgetMesh& Widget::CurrentMesh() {
    if (m_isStale) {
        // Cleared before drawing, so that a change marked by Draw itself isn't lost.
        m_isStale = false;
        m_mesh.Clear();
        Draw(m_mesh);
    }
    return m_mesh;
}
