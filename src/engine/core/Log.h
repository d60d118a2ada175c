#pragma once
#include <fmt/core.h>

#include <source_location>
#include <string>
#include <string_view>

// fmt's notation: Format("{0},{1}", x, y).
template <class... Args>
std::string Format(fmt::format_string<Args...> text, Args&&... args) {
    return fmt::vformat(text, fmt::make_format_args(args...));
}

enum class LogLevel { Message, Warning, Error };

// What the game says of itself. An error is a fault of the program or of its content: tests and CI fail on every
// error that they don't expect. A warning is something odd that the game copes with. Everything else is a message.
namespace Log {
using Listener = void (*)(LogLevel level, std::string_view text);

void Write(LogLevel level, std::string_view text);
// Called with every line until replaced; returns the listener that was there before.
Listener SetListener(Listener listener);
int ErrorCount();

template <class... Args>
void Message(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogLevel::Message, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void Warning(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogLevel::Warning, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void Error(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogLevel::Error, fmt::vformat(text, fmt::make_format_args(args...)));
}
}  // namespace Log

// A fault that no caller can go on from: says where it is and ends the program.
[[noreturn]] void Fatal(std::string_view text, std::source_location where = std::source_location::current());
