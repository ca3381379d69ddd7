/*
 * Two components that rewrite a text once a second, in a routine that starts when they are enabled
 * and is stopped through its handle when they are disabled.
 */
#include "hud/clock_texts.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/services/clock.hpp"

#include <boost/algorithm/string/replace.hpp>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DateUpdater)
REGISTER_COMPONENT(TimeUpdate)

void DateUpdater::OnEnable() {
    timeUpdater = StartRoutine(UpdateTime());
}

Routine DateUpdater::UpdateTime() {
    for (;;) {
        if (auto* text = object->Get<Text>()) {
            // A text that differs from the last one written here was set by someone else and
            // becomes the new template. Otherwise the placeholders are already filled in, and the
            // kept template is used again.
            if (text->text != filled_) // new, or in another language now
                template_ = text->text;
            const DateTime now = TrustedClock::LocalNow();
            filled_ = boost::replace_all_copy(template_, "{0}", now.Format("HH:mm:ss"));
            boost::replace_all(filled_, "{1}", now.Format("dddd, dd MMMM yyyy"));
            text->SetText(filled_);
        }
        co_await Seconds{1};
    }
}

void TimeUpdate::OnEnable() {
    timeUpdater = StartRoutine(UpdateTime());
}

Routine TimeUpdate::UpdateTime() {
    for (;;) {
        if (auto* text = object->Get<LocalisedText>())
            text->SetParameter("dateTime", TrustedClock::LocalNow().Format());
        co_await Seconds{1};
    }
}

} // namespace game
