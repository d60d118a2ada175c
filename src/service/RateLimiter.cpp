/*
 * Gives each name a bucket that starts full; a permitted call takes one from it, and time refills
 * it up to the limit.
 */
#include "service/RateLimiter.h"

#include <algorithm>

#include "service/ServiceFunction.h"

double RateLimiter::LeftOf(const Bucket& bucket, int64_t now) const {
    // With 10 at once and 2 a second, 3 left become 6 after 1500 ms.
    return std::min(m_atOnce, bucket.left + static_cast<double>(now - bucket.time) / 1000 * m_perSecond);
}

bool RateLimiter::Allows(const std::string& who) {
    const int64_t now = ServiceTools::Now();
    Bucket& bucket = m_buckets.try_emplace(who, Bucket{m_atOnce, now}).first->second;
    bucket = {LeftOf(bucket, now), now};
    if (bucket.left < 1) return false;
    --bucket.left;
    return true;
}

void RateLimiter::ForgetTheQuiet() {
    const int64_t now = ServiceTools::Now();
    // A full bucket equals a new one, so dropping it changes nothing.
    std::erase_if(m_buckets, [&](const auto& entry) { return LeftOf(entry.second, now) >= m_atOnce; });
}
