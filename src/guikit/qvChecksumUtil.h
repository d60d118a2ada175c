#pragma once
#include <array>
#include <cstdint>

// The running checksum of zip files over numbers: tells whether any control on the way from the root has changed.
struct qvChecksumUtil {
    static constexpr uint32_t START_VALUE = 0xFFFFFFFF;

    static constexpr uint32_t Calculate(uint32_t checksum, uint32_t value) {
        for (int shift = 0; shift < 32; shift += 8) {
            checksum ^= (value >> shift) & 255;
            for (int bit = 0; bit < 8; ++bit) checksum = (checksum >> 1) ^ (checksum & 1 ? 0xEDB88320 : 0);
        }
        return checksum;
    }
};
