/*
 * Holds a pair and writes it as text in brackets, each half in the best way its type offers.
 */
#pragma once

// Two values that belong together.
template <class T1, class T2>
struct Tuple {
    T1 First{};
    T2 Second{};

    std::string ToString() const { return Format("[{0}, {1}]", TextOf(First), TextOf(Second)); }

private:
    template <class T>
    static auto TextOf(const T& value) {
        // Chosen at compile time, and the order counts: a type that has both uses its own
        // ToString() before ToText(). What has neither goes to Format as it is.
        if constexpr (requires { value.ToString(); })
            return value.ToString();
        else if constexpr (requires { ToText(value); })
            return ToText(value);
        else
            return value;
    }
};
