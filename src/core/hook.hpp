// A question that the hub asks and a floor above answers, which the hub can't see:
//
//   static inline Hook<int()> CountBoxes;                          // in core
//   const bool known = CountBoxes.Answer([] { return 3; });        // above, at namespace level
#pragma once

#include <functional>
#include <utility>

namespace game {

template<class Call> class Hook;

template<class Result, class... Args> class Hook<Result(Args...)> {
public:
    bool Answer(std::function<Result(Args...)> answer) { // in place of the former one; none: nobody knows
        answer_ = std::move(answer);
        return true;
    }
    Result operator()(Args... args) const { return answer_ ? answer_(args...) : Result{}; }

private:
    std::function<Result(Args...)> answer_;
};

} // namespace game
