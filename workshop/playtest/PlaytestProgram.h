#pragma once
#include "playtest/PlaytestSight.h"

class PlaytestPad;

// What is tried instead of a run: one thing after the other, whatever goes wrong with it.
class PlaytestProgram : public Object {
public:
    // One frame. False when all have been tried.
    virtual bool Try(const PlaytestSight& sight, PlaytestPad& pad) = 0;
    // Something went wrong with what is tried now.
    virtual void Note(const std::string& fault) = 0;
    virtual std::string Summary() const = 0;
    const std::vector<std::string>& Faulty() const { return m_faulty; }

protected:
    void NoteFor(const std::string& things, const std::string& fault);

private:
    std::vector<std::string> m_faulty;
};
