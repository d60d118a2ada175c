#pragma once

class Material;

// Copies of materials, so that each draw call of a frame has its own.
struct qvMaterialCache {
    static Material* Lookup(Material* baseMaterial);
    // Copies it anew, after it has changed.
    static void ForceUpdate(Material* baseMaterial);
    static void Reset();
    static void Clear();
};
