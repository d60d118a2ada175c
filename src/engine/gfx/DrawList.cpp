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

// Whether the triangles of the two can be drawn as one.
bool LookTheSame(const DrawCall& a, const DrawCall& b) {
    if (a.shader != b.shader || a.mainTexture != b.mainTexture || a.mesh || a.shader->passes.size() > 1) return false;
    if (a.values != b.values && !(a.values && b.values && *a.values == *b.values)) return false;
    return a.material == b.material ||
           (a.material->Values() == b.material->Values() && a.material->keywords == b.material->keywords);
}

void SetSignedBytes(int8_t (&to)[4], const Vector4& from) {
    const float* numbers = &from.x;
    for (int i = 0; i < 4; ++i) to[i] = static_cast<int8_t>(std::clamp(numbers[i], -1.0f, 1.0f) * 127.0f);
}
}  // namespace

void DrawList::Clear() { m_items.clear(); }

void DrawList::Add(Renderer& renderer, const Matrix4& worldToCamera) {
    const Mesh* mesh = renderer.MeshToDraw();
    if (!mesh || mesh->SubMeshCount() == 0) return;
    float distance = -worldToCamera.MultiplyPoint(renderer.GetBounds().center).z;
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
    // Solid things may come in any order, so those of one material go together; the others come from back to front.
    uint64_t place = queue <= kLastSolidQueue ? material->Number() : SortableBits(-distance);
    m_items.push_back(
        {queue << 24 | layer << 16 | order, place << 32 | m_items.size(), &renderer, material, mesh, subMesh});
}

void DrawList::Sort() {
    std::ranges::sort(m_items, [](const Item& a, const Item& b) {
        return a.order != b.order ? a.order < b.order : a.place < b.place;
    });
}

void DrawList::Draw(const Shader* replacement, std::string_view tag) {
    m_vertices.clear();
    m_indices.clear();
    m_calls.clear();
    for (const Item& item : m_items) {
        if (!replacement)
            Append(item, item.material->shader);
        else if (tag.empty() || item.material->shader->HasTag(tag))
            Append(item, replacement);
    }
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
                  .mainTexture = renderer.TextureToDraw(),
                  .firstIndex = static_cast<int>(m_indices.size()),
                  .indexCount = static_cast<int>(triangles.size())};
    if (triangles.size() > kMaxJoinedIndices) {
        call.mesh = item.mesh;
        call.firstIndex = 0;
        for (int i = 0; i < item.subMesh; ++i) call.firstIndex += static_cast<int>(item.mesh->Triangles(i).size());
        if (!renderer.IsMeshInWorld()) call.objectToWorld = renderer.transform()->LocalToWorld();
        m_calls.push_back(call);
        return;
    }
    AppendTriangles(item, triangles);
    if (!m_calls.empty() && LookTheSame(m_calls.back(), call))
        m_calls.back().indexCount += call.indexCount;
    else
        m_calls.push_back(call);
}

void DrawList::AppendTriangles(const Item& item, const std::vector<int>& triangles) {
    auto [first, last] = std::ranges::minmax(triangles);
    auto start = static_cast<int>(m_vertices.size());
    for (int index : triangles) m_indices.push_back(static_cast<uint32_t>(start + index - first));
    AppendVertices(*item.mesh, first, last + 1, m_vertices);
    if (item.renderer->IsMeshInWorld()) return;
    const Matrix4& place = item.renderer->transform()->LocalToWorld();
    for (size_t i = start; i < m_vertices.size(); ++i)
        m_vertices[i].position = place.MultiplyPoint(m_vertices[i].position);
}

void AppendVertices(const Mesh& mesh, int first, int end, std::vector<Vertex>& vertices) {
    size_t start = vertices.size();
    vertices.resize(start + end - first, {{}, {255, 255, 255, 255}, {}, {}, {0, 0, -127, 0}, {127, 0, 0, -127}});
    auto copy = [&](const auto& list, auto set) {
        int count = std::min(end, static_cast<int>(list.size())) - first;
        for (int i = 0; i < count; ++i) set(vertices[start + i], list[first + i]);
    };
    copy(mesh.Vertices(), [](Vertex& to, Vector3 position) { to.position = position; });
    copy(mesh.Colors(), [](Vertex& to, Color32 color) { to.color = color; });
    copy(mesh.UVs(), [](Vertex& to, Vector2 uv) { to.uv = uv; });
    copy(mesh.UV2s(), [](Vertex& to, Vector2 uv) { to.uv2 = uv; });
    copy(mesh.Normals(), [](Vertex& to, Vector3 n) { SetSignedBytes(to.normal, {n.x, n.y, n.z}); });
    copy(mesh.Tangents(), [](Vertex& to, const Vector4& tangent) { SetSignedBytes(to.tangent, tangent); });
}
