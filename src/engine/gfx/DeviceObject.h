#pragma once

// What the graphics device keeps for a texture, a shader or a mesh.
class DeviceObject {
public:
    virtual ~DeviceObject() = default;
    // False once the device is gone for which it was made.
    bool IsUsable() const { return m_device == s_device; }
    static void NoteNewDevice() { ++s_device; }

private:
    inline static int s_device = 0;
    int m_device = s_device;
};
