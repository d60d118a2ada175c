#pragma once
#include <exception>

// Logs the exception that is being handled.
void LogEscapedError();

// Runs a piece of the game's code: an error that escapes it ends only that piece and is logged.
template <class Callback>
void GuardCallback(Callback&& callback) {
    try {
        callback();
    } catch (...) {
        LogEscapedError();
    }
}
