#pragma once
#include "engine/Core.h"

// A function that stands among other values, as in a window's data: New<Callback>([] { ... }).
class Callback : public Object {
public:
    explicit Callback(std::function<void()> function) : m_function(std::move(function)) {}
    void operator()() const {
        if (m_function) m_function();
    }

private:
    std::function<void()> m_function;
};
