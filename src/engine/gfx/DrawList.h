#pragma once
#include "engine/gfx/Device.h"

class Renderer;

// What one camera is about to draw: put into order and joined into as few calls as possible.
class DrawList {
public:
    void Clear();
    void Add(const Renderer& renderer, const Matrix4& worldToCamera);
    void Sort();
    // With another shader in place of the materials' own, only what has a shader with the tag; an empty tag means all.
    void Draw(const Shader* replacement = nullptr, std::string_view tag = {});

private:
    struct Item {
        uint64_t order;  // queue, sorting layer, sorting order
        uint64_t place;  // depth or material, then the order of adding
        const Renderer* renderer;
        const Material* material;
        const Mesh* mesh;
        int subMesh;
    };
    void AddItem(const Renderer& renderer, const Material* material, const Mesh* mesh, int subMesh, float distance);
    void AddVertices(const Item& item);
    void Append(const Item& item, const Shader* shader);

    std::vector<Item> m_items;
    std::vector<Vertex> m_vertices;
    std::vector<uint32_t> m_indices;
    std::vector<DrawCall> m_calls;
};

// The mesh's vertices as the device takes them.
void AppendVertices(const Mesh& mesh, std::vector<Vertex>& vertices);
