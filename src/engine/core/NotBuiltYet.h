#pragma once
#include <source_location>
#include <type_traits>

// Stands for the body of an operation that is still to be built: says so once in the log, and gives an empty value.
//     bool Gun::CanReload() const { return NotBuiltYet(); }
class NotBuiltYet {
public:
    NotBuiltYet(std::source_location where = std::source_location::current());

    template <class T>
        requires(!std::is_reference_v<T>)
    operator T() const {
        return T{};
    }
    // For operations that return a reference.
    template <class T>
    static T& Empty(std::source_location where = std::source_location::current()) {
        NotBuiltYet said(where);
        static T empty{};
        return empty;
    }
};
