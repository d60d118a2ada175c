#pragma once
#include <cstdint>
#include <string>
#include <unordered_map>

// Lets each one do so many things at once, and then so many a second.
class RateLimiter {
public:
    RateLimiter(double atOnce, double perSecond) : m_atOnce(atOnce), m_perSecond(perSecond) {}

    bool Allows(const std::string& who);
    // Those who have all their rights back.
    void ForgetTheQuiet();

private:
    struct Bucket {
        double left = 0;
        int64_t time = 0;
    };
    double LeftOf(const Bucket& bucket, int64_t now) const;

    double m_atOnce, m_perSecond;
    std::unordered_map<std::string, Bucket> m_buckets;
};
