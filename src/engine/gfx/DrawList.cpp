#include "engine/gfx/DrawList.h"

#include <bit>

#include "engine/gfx/Mesh.h"
#include "engine/gfx/Renderer.h"

namespace {
// Larger meshes keep their vertices on the device; smaller ones are joined with their neighbours.
constexpr size_t kMaxJoinedVertices = 1000;
constexpr int kLastSolidQueue = 2500;

// Grows with the number.
uint32_t SortableBits(float number) {
    uint32_t bits = std::bit_cast<uint32_t>(number);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

bool LookTheSame(const Material* a, const Material* b) {
    return a == b || (a->shader == b->shader && a->Values() == b->Values() && a->keywords == b->keywords);
}

int8_t SignedByte(float v) {
    return static_cast<int8_t>(std::clamp(v, -1.0f, 1.0f) * 127.0f);
}
}  // namespace

void DrawList::Clear() {
    m_items.clear();
}

void DrawList::Add(const Renderer& renderer, const Matrix4& worldToCamera) {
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

void DrawList::AddItem(const Renderer& renderer, const Material* material, const Mesh* mesh, int subMesh,
                       float distance) {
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
    const PropertyValues* values = item.renderer->values.IsEmpty() ? nullptr : &item.renderer->values;
    const std::vector<int>& triangles = item.mesh->Triangles(item.subMesh);
    auto indexCount = static_cast<int>(triangles.size());
    if (item.mesh->Vertices().size() > kMaxJoinedVertices) {
        int first = 0;
        for (int i = 0; i < item.subMesh; ++i) first += static_cast<int>(item.mesh->Triangles(i).size());
        Matrix4 place = item.renderer->IsMeshInWorld() ? Matrix4() : item.renderer->transform()->LocalToWorld();
        m_calls.push_back({shader, item.material, values, item.mesh, place, first, indexCount});
        return;
    }
    DrawCall* last = m_calls.empty() ? nullptr : &m_calls.back();
    bool joins = last && !last->mesh && last->shader == shader && shader->passes.size() == 1 &&
                 LookTheSame(last->material, item.material) &&
                 (last->values == values || (last->values && values && *last->values == *values));
    if (joins)
        last->indexCount += indexCount;
    else
        m_calls.push_back({shader, item.material, values, nullptr, {}, static_cast<int>(m_indices.size()), indexCount});

    auto firstVertex = static_cast<uint32_t>(m_vertices.size());
    for (int index : triangles) m_indices.push_back(firstVertex + static_cast<uint32_t>(index));
    AddVertices(item);
}

void DrawList::AddVertices(const Item& item) {
    size_t first = m_vertices.size();
    AppendVertices(*item.mesh, m_vertices);
    if (item.renderer->IsMeshInWorld()) return;
    const Matrix4& place = item.renderer->transform()->LocalToWorld();
    for (size_t i = first; i < m_vertices.size(); ++i)
        m_vertices[i].position = place.MultiplyPoint(m_vertices[i].position);
}

void AppendVertices(const Mesh& mesh, std::vector<Vertex>& vertices) {
    const auto& positions = mesh.Vertices();
    size_t first = vertices.size(), count = positions.size();
    vertices.resize(first + count, {{}, {255, 255, 255, 255}, {}, {}, {0, 0, -127, 0}, {127, 0, 0, -127}});
    Vertex* to = vertices.data() + first;
    for (size_t i = 0; i < count; ++i) to[i].position = positions[i];
    for (size_t i = 0; i < std::min(count, mesh.Colors().size()); ++i) to[i].color = mesh.Colors()[i];
    for (size_t i = 0; i < std::min(count, mesh.UVs().size()); ++i) to[i].uv = mesh.UVs()[i];
    for (size_t i = 0; i < std::min(count, mesh.UV2s().size()); ++i) to[i].uv2 = mesh.UV2s()[i];
    for (size_t i = 0; i < std::min(count, mesh.Normals().size()); ++i) {
        Vector3 n = mesh.Normals()[i];
        const int8_t bytes[4] = {SignedByte(n.x), SignedByte(n.y), SignedByte(n.z), 0};
        std::ranges::copy(bytes, to[i].normal);
    }
    for (size_t i = 0; i < std::min(count, mesh.Tangents().size()); ++i) {
        const Vector4& t = mesh.Tangents()[i];
        const int8_t bytes[4] = {SignedByte(t.x), SignedByte(t.y), SignedByte(t.z), SignedByte(t.w)};
        std::ranges::copy(bytes, to[i].tangent);
    }
}
