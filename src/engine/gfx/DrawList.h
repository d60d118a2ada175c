#pragma once
#include <unordered_map>

#include "engine/gfx/Camera.h"
#include "engine/gfx/Device.h"

// What one camera is about to draw: put into order and joined into as few calls as possible.
class DrawList {
public:
    void Clear();
    void Add(Renderer& renderer, float distance);
    void Sort();
    // With the materials' own shaders where there is no choice.
    void Draw(const ShaderChoice& choose = {});

private:
    struct Item {
        uint64_t order;  // queue, sorting layer, sorting order
        uint64_t place;  // depth or look, then the order of adding
        Renderer* renderer;
        const Material* material;
        const Mesh* mesh;
        int subMesh;
    };
    void AddItem(Renderer& renderer, const Material* material, const Mesh* mesh, int subMesh, float distance);
    void AppendTriangles(const Mesh& mesh, const std::vector<int>& triangles);
    void Append(const Item& item, const Shader* shader);

    std::vector<Item> m_items;
    std::unordered_map<size_t, uint64_t> m_looks;  // numbers for those of solid things
    std::vector<Vertex> m_vertices;
    std::vector<int> m_indices;
    std::vector<DrawCall> m_calls;
};
