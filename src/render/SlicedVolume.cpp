/*
 * Builds stacks of flat, vertex-coloured grids and hangs them on child objects. EachFrame waits
 * for generateNewSlices, finds or makes the children and gives them the meshes from MakeSlices.
 * MakeSlices walks slice by slice, row by row, taking each vertex from PositionAt and its colour
 * from ColorOfSlice. The meshes depend on segmentCount, which EachFrame clamps before it calls
 * them.
 */
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Component.h"

// Clouds of many flat slices, one above the other, which fade out towards the top and the bottom.
class SlicedVolume : public Component {
public:
    Ref<Material> cloudMaterial;
    Ref<Material> shadowCasterMat;
    int sliceAmount = 25;
    int segmentCount = 3;  // vertices along each side of a slice
    Vector3 dimensions{1000, 50, 1000};
    bool shadowCaster = false;  // with one more slice, which is never seen itself
    bool curved = false;        // rises with the distance from the middle
    float roundness = 2;
    float intensity = 0.001f;
    bool generateNewSlices = false;  // at the next frame

    void EachFrame() override {
        // Without a cloudMaterial the flag stays set, so the build happens as soon as there is
        // one.
        if (!generateNewSlices || !cloudMaterial) return;
        generateNewSlices = false;
        // PositionAt and the uv step divide by segmentCount - 1, which must not be zero.
        segmentCount = std::max(segmentCount, 2);
        FindChild("Clouds", cloudMaterial)->mesh = MakeSlices(std::max(sliceAmount, 1));
        if (shadowCaster) {
            MeshRenderer* caster = FindChild("Shadow Caster", shadowCasterMat);
            caster->mesh = MakeSlices(1);
            caster->SetEnabled(false);
        } else if (Transform* child = transform()->Find("Shadow Caster")) {
            child->gameObject()->DestroyNow();
        }
    }

private:
    MeshRenderer* FindChild(const char* name, Material* material) const {
        if (Transform* child = transform()->Find(name)) return child->GetComponent<MeshRenderer>();
        auto* renderer = GameObject::Create(name, transform())->AddComponent<MeshRenderer>();
        // The material is set only when the child is made; a child that is found keeps its own.
        renderer->sharedMaterials = {material};
        return renderer;
    }
    Ref<Mesh> MakeSlices(int count) const;
    Vector3 PositionAt(int slice, int row, int column, int count) const;
};
CLASS(SlicedVolume, Component, cloudMaterial, shadowCasterMat, sliceAmount, segmentCount, dimensions, shadowCaster,
      curved, roundness, intensity, generateNewSlices);

Vector3 SlicedVolume::PositionAt(int slice, int row, int column, int count) const {
    // Spreads the indices evenly around the middle: size 1000 in 2 steps gives -500, 0 and 500.
    auto along = [](float size, int index, int steps) {
        return static_cast<float>(index) * size / static_cast<float>(steps) - size / 2;
    };
    float x = along(dimensions.x, column, segmentCount - 1), z = along(dimensions.z, row, segmentCount - 1);
    // With the default roundness and intensity, x = 500 and z = 0 give 500 * 500 * 0.001 = 250.
    float rise = Mathf::Pow(curved ? Mathf::Hypot(x, z) : 0, roundness) * intensity;
    return {x, rise + (count > 1 ? along(dimensions.y, slice, count - 1) : 0), z};
}

// The alpha peaks in the middle: of 25 slices, 0 and 24 get 0, 11 and 13 get 0.88, and 12 gets
// 0.96. A single slice needs its own case, since the formula would make it invisible.
static Color32 ColorOfSlice(int slice, int count) {
    float half = static_cast<float>(count) / 2, height = static_cast<float>(slice);
    float grey = height / half - 1;
    return Color(grey, grey, grey, count == 1 ? 1 : height < half ? height / half : 2 - (height + 1) / half);
}

Ref<Mesh> SlicedVolume::MakeSlices(int count) const {
    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<Color32> colors;
    std::vector<int> triangles;
    const float uvStep = 1 / static_cast<float>(segmentCount - 1);
    for (int slice = 0; slice < count; ++slice)
        for (int row = 0; row < segmentCount; ++row)
            for (int column = 0; column < segmentCount; ++column) {
                auto corner = static_cast<int>(positions.size()), above = corner + segmentCount;
                positions.push_back(PositionAt(slice, row, column, count));
                uvs.push_back(Vector2(static_cast<float>(column), static_cast<float>(row)) * uvStep);
                colors.push_back(ColorOfSlice(slice, count));
                // The last row and column only close the cells before them. With 3 vertices a
                // side, a slice has 9 vertices but 4 cells.
                if (row == segmentCount - 1 || column == segmentCount - 1) continue;
                // Both triangles of a cell wind the same way, so their normals point to the same
                // side.
                triangles.insert(triangles.end(), {corner, above, corner + 1, above + 1, corner + 1, above});
            }
    Ref<Mesh> mesh = New<Mesh>();
    mesh->SetName("GeoSlices");
    mesh->SetVertices(positions);
    mesh->SetTriangles(triangles);
    mesh->SetUVs(uvs);
    mesh->SetColors(colors);
    mesh->RecalculateNormals();
    mesh->RecalculateTangents();
    return mesh;
}
