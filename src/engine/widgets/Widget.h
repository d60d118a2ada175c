#pragma once
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/WidgetBranch.h"
#include "engine/widgets/WidgetMesh.h"

class Material;
class Texture;

// A rectangle that shows something, takes pointers, or both; one on an object. A class of widgets says what it draws,
// and calls MarkChanged when that has become something else:
//     void Draw(WidgetMesh& mesh) override { mesh.AddRectangle(LocalRect(), {0, 0, 1, 1}, color); }
class Widget : public LayoutRect {
public:
    Color color = Color::White();
    Ref<Material> material;     // none: the usual one
    bool takesPointers = true;  // where the canvas takes any

    void SetColor(const Color& value);
    // Leaves the rest of the colour.
    void SetAlpha(float alpha);
    // Null for the usual one. The widget's texture takes the place of the material's own.
    void SetMaterial(Material* value);
    void SetTakesPointers(bool value) { takesPointers = value; }

    // Whether all groups above allow it to react; as last shown.
    bool IsInteractable() const { return m_surroundings.isInteractable; }
    // Whether a point of the rectangle, relative to the pivot, belongs to the widget.
    virtual bool IsHit(Vector2 point) { return true; }

    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    friend class Canvas;
    friend class CanvasRenderer;

    // Adds what is to be seen. Called when it has changed or the rectangle has another size.
    virtual void Draw(WidgetMesh& mesh) {}
    // White when it is null.
    virtual Texture* TextureToDraw() const { return nullptr; }

    // Whether it is moved to where its units fall together with the screen's pixels, for texts to be sharp.
    virtual bool IsOnWholePixels() const { return false; }

    void MarkChanged();
    void WhenResized() override { MarkChanged(); }
    // As it is drawn now, changes included.
    const WidgetMesh& CurrentMesh();
    // Whether the value is another one.
    template <class T>
    bool Change(T& field, const std::type_identity_t<T>& value) {
        if (field == value) return false;
        field = value;
        MarkChanged();
        return true;
    }

private:
    WidgetMesh m_mesh;
    WidgetSurroundings m_surroundings;
    bool m_isStale = true;
};
