#include "engine/gfx/DrawList.h"

#include <bit>

#include "engine/gfx/Mesh.h"
#include "engine/gfx/Renderer.h"

namespace {
// Larger sub-meshes are kept on the device; smaller ones are joined with their neighbours.
constexpr size_t kMaxJoinedIndices = 1500;
constexpr int kLastSolidQueue = 2500;

// Grows with the number.
uint32_t SortableBits(float number) {
    uint32_t bits = std::bit_cast<uint32_t>(number);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

// Where a sub-mesh begins among the indices that the device keeps.
int FirstIndexOf(const Mesh& mesh, int subMesh) {
    size_t first = 0;
    for (int i = 0; i < subMesh; ++i) first += mesh.Triangles(i).size();
    return static_cast<int>(first);
}

// Whether the shader reads the same from both. Either may be null.
bool AreEqualFor(const Shader& shader, const PropertyValues* a, const PropertyValues* b) {
    static const PropertyValues none;
    if (!a) a = &none;
    if (!b) b = &none;
    if (a == b || *a == *b) return true;
    return std::ranges::all_of(shader.Defaults().Entries(), [&](const PropertyValues::Entry& read) {
        const PropertyValues::Entry *inA = a->Find(read.property), *inB = b->Find(read.property);
        return inA && inB ? *inA == *inB : inA == inB;
    });
}

// Whether the triangles of the two can be drawn as one.
bool LookTheSame(const DrawCall& a, const DrawCall& b) {
    if (a.shader != b.shader || a.mainTexture != b.mainTexture || a.mesh || a.shader->passes.size() > 1) return false;
    if (a.objectToWorld != b.objectToWorld || !AreEqualFor(*a.shader, a.values, b.values)) return false;
    return a.material == b.material || (a.material->keywords == b.material->keywords &&
                                        AreEqualFor(*a.shader, &a.material->Values(), &b.material->Values()));
}
}  // namespace

void DrawList::Clear() {
    m_items.clear();
    m_looks.clear();
}

void DrawList::Add(Renderer& renderer, float distance) {
    const Mesh* mesh = renderer.MeshToDraw();
    // Triangles may have outlived their vertices: the driver would look for them before the first one.
    if (!mesh || mesh->Vertices().empty() || mesh->SubMeshCount() == 0) return;
    for (size_t i = 0; i < renderer.sharedMaterials.size(); ++i) {
        int subMesh = std::min(static_cast<int>(i), mesh->SubMeshCount() - 1);
        const Material* material = renderer.sharedMaterials[i];
        if (material && material->shader && !mesh->Triangles(subMesh).empty())
            AddItem(renderer, material, mesh, subMesh, distance);
    }
}

void DrawList::AddItem(Renderer& renderer, const Material* material, const Mesh* mesh, int subMesh, float distance) {
    auto queue = static_cast<uint64_t>(std::clamp(material->RenderQueue(), 0, 0xffff));
    auto layer = static_cast<uint64_t>(renderer.sortingLayer);
    auto order = static_cast<uint64_t>(std::clamp(renderer.sortingOrder + 0x8000, 0, 0xffff));
    // Solid things may come in any order, so those that look the same go together; the others come from back to front.
    uint64_t place = queue <= kLastSolidQueue ? m_looks.try_emplace(material->Look(), m_looks.size()).first->second
                                              : SortableBits(-distance);
    m_items.push_back(
        {queue << 24 | layer << 16 | order, place << 32 | m_items.size(), &renderer, material, mesh, subMesh});
}

void DrawList::Sort() {
    std::ranges::sort(m_items, [](const Item& a, const Item& b) {
        return a.order != b.order ? a.order < b.order : a.place < b.place;
    });
}

void DrawList::Draw(const ShaderChoice& choose) {
    m_vertices.clear();
    m_indices.clear();
    m_calls.clear();
    for (const Item& item : m_items)
        if (const Shader* shader = choose ? choose(*item.renderer, *item.material) : item.material->shader.Get())
            Append(item, shader);
    Device& device = Device::Current();
    device.Upload(m_vertices, m_indices);
    for (const DrawCall& call : m_calls)
        for (size_t pass = 0; pass < call.shader->passes.size(); ++pass) device.Draw(call, static_cast<int>(pass));
}

void DrawList::Append(const Item& item, const Shader* shader) {
    Renderer& renderer = *item.renderer;
    const std::vector<int>& triangles = item.mesh->Triangles(item.subMesh);
    DrawCall call{.shader = shader,
                  .material = item.material,
                  .values = renderer.values.IsEmpty() ? nullptr : &renderer.values,
                  .mainTexture = renderer.TextureToDraw(item.subMesh),
                  .firstIndex = static_cast<int>(m_indices.size()),
                  .indexCount = static_cast<int>(triangles.size())};
    // Another shader in the place of the material's own finds the vertices in the same space, and so at the same depth.
    bool isKept = triangles.size() > kMaxJoinedIndices || renderer.IsMeshKept();
    bool isMovedHere = !isKept && !item.material->shader->isInObjectSpace && !renderer.IsMeshInWorld();
    if (!isMovedHere && !renderer.IsMeshInWorld()) call.objectToWorld = &renderer.transform()->LocalToWorld();
    if (isKept) {
        call.mesh = item.mesh;
        call.firstIndex = FirstIndexOf(*item.mesh, item.subMesh);
        m_calls.push_back(call);
        return;
    }
    size_t firstVertex = m_vertices.size();
    AppendTriangles(*item.mesh, triangles);
    if (isMovedHere) {
        const Matrix4& place = renderer.transform()->LocalToWorld();
        for (size_t i = firstVertex; i < m_vertices.size(); ++i)
            m_vertices[i].position = place.MultiplyPoint(m_vertices[i].position);
    }
    if (!m_calls.empty() && LookTheSame(m_calls.back(), call))
        m_calls.back().indexCount += call.indexCount;
    else
        m_calls.push_back(call);
}

void DrawList::AppendTriangles(const Mesh& mesh, const std::vector<int>& triangles) {
    auto [first, last] = std::ranges::minmax(triangles);
    auto start = static_cast<int>(m_vertices.size());
    for (int index : triangles) m_indices.push_back(start + index - first);
    // Vertices may have been taken away since the triangles were set.
    if (last < static_cast<int>(mesh.Vertices().size()))
        m_vertices.insert(m_vertices.end(), mesh.Vertices().begin() + first, mesh.Vertices().begin() + last + 1);
    else
        m_vertices.resize(start + last + 1 - first);
}
