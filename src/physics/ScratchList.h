#pragma once
#include <vector>

// An empty list for the time of a call, whose memory is used again by later ones, also when they are nested.
template <class T>
class ScratchList {
public:
    std::vector<T> list;

    ScratchList() {
        if (s_spare.empty()) return;
        list.swap(s_spare.back());
        s_spare.pop_back();
    }
    ~ScratchList() {
        list.clear();
        s_spare.push_back(std::move(list));
    }
    ScratchList(const ScratchList&) = delete;
    ScratchList& operator=(const ScratchList&) = delete;

private:
    static inline std::vector<std::vector<T>> s_spare;
};
