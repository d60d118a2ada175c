#pragma once
#include "engine/gfx/Layers.h"
#include "engine/gfx/Material.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Component.h"

class DrawList;
class Mesh;

// What makes an object visible. Drawn by every camera whose mask holds the object's layer and that has it in view:
// first by the material's queue, then by sorting layer, sorting order and depth.
class Renderer : public Component {
public:
    // One for each sub-mesh; those left over draw the last sub-mesh again.
    std::vector<Ref<Material>> sharedMaterials;
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;  // -32768 to 32767
    // Go before the values of the materials, for this renderer alone.
    PropertyValues values;

    // The first one; null when there is none.
    Material* SharedMaterial() const { return sharedMaterials.empty() ? nullptr : sharedMaterials[0].Get(); }
    void SetSharedMaterial(Material* material);
    // Copied at the first access, so that changes show on this renderer alone.
    Material* OwnMaterial();
    const std::vector<Ref<Material>>& OwnMaterials();

    // Whether any camera drew it in the last frame, those that were rendered by hand included.
    bool IsVisible() const { return m_isVisible; }
    // In the world.
    Bounds GetBounds();

    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    friend class DrawList;
    friend struct Renderers;

    // What is to be drawn now; null for nothing. Its vertices are relative to the object, or to the world.
    virtual const Mesh* MeshToDraw() = 0;
    virtual bool IsMeshInWorld() const { return false; }
    // Whether the mesh seldom changes, so that the device had better keep it than take it anew each time.
    virtual bool IsMeshKept() const { return false; }
    // Takes the place of the material's main texture; null leaves it.
    virtual Texture* TextureToDraw(int subMesh) const { return nullptr; }

private:
    std::vector<Ref<Material>> m_ownMaterials;  // those of sharedMaterials that are private copies
    int m_place = 0;                            // among all renderers
    bool m_isSeen = false;                      // in the frame that is being drawn
    bool m_isVisible = false;
};
