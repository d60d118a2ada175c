#pragma once
#include "engine/Core.h"

// What a lower folder asks and only a higher one knows. The lower one declares it, with the answer while there is none:
//     inline constinit Question<bool()> IsShuttingDown([] { return false; });
// and the higher one gives its own beside the CLASS line of who knows:
//     ANSWER(IsShuttingDown, [] { return GameManager::IsShuttingDown; });
// An event, a value or an interface is better where one fits.
template <class Signature>
class Question;

template <class Result, class... Args>
class Question<Result(Args...)> {
public:
    using Answer = Result (*)(Args...);

    explicit constexpr Question(Answer answer) : m_answer(answer) {}
    Result operator()(Args... args) const { return m_answer(args...); }
    bool SetAnswer(Answer answer) {
        m_answer = answer;
        return true;
    }

private:
    Answer m_answer;
};

#define ANSWER(question, ...) \
    [[maybe_unused]] static const bool JOIN(s_isAnswered, __LINE__) = (question).SetAnswer(__VA_ARGS__)
