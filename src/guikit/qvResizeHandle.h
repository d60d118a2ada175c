#pragma once
#include "guikit/qvControl.h"

FLAGS(qvResizeHandleResizeEdge, None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8);

// A grip by which players move edges of the control that holds it.
class qvResizeHandle : public qvControl {
public:
    using ResizeEdge = qvResizeHandleResizeEdge;

    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    ResizeEdge edges = ResizeEdge::Right | ResizeEdge::Bottom;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, value); }
    ResizeEdge Edges() const { return edges; }
    void SetEdges(ResizeEdge value) { edges = value; }

    void OnRebuildRenderData() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void WhenStarted() override;

private:
    Vector3 m_mouseAnchorPos;  // where it was taken, in the world
    // The parent as it was then, from its own parent's corner.
    Vector2 m_startPosition, m_startSize;
    Vector2 m_minSize, m_maxSize;
};
