/*
 * Plays short camera scenes inside the running game. A CutScene has the camera follow a helper
 * object that travels from the hero to a place and back while its lines are shown, then gives the
 * camera back; a fight prevents or ends it. HintTrigger announces a name when the player walks in,
 * and TimelineActivator picks the scene for that name, marks it as seen once it really plays, and
 * hides the joystick until it is over.
 */
#include "quests/tutorial/cut_scenes.hpp"

#include "characters/hunted.hpp"
#include "core/hints.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/follow_target.hpp"
#include "hero/player_movement_controller.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(CutScene)
REGISTER_COMPONENT(HintTrigger)
REGISTER_COMPONENT(MobInstantiateState)
REGISTER_COMPONENT(TimelineActivator)

namespace {
// Starts and stops gently: 0 gives 0, 0.25 about 0.16, 0.5 gives 0.5 and 1 gives 1. Values outside
// are clamped, so callers may pass times beyond the end.
float Ease(float part) {
    part = std::clamp(part, 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

bool Fighting() {
    const auto* hero = Hunted::Instance.Get();
    const auto* mover = PlayerMovementController::Instance.Get();
    return hero && (hero->HuntingEnemiesCount > 0 || (mover && mover->State == CharacterState::Attacking));
}

// Takes the first living enemy found within reach, which need not be the nearest.
EnemyCharacterController* WhoLivesAt(Vec3 place) {
    constexpr float near = 3; // metres
    for (auto* enemy : FindAll<EnemyCharacterController>())
        if (!enemy->IsDead() && glm::distance(enemy->object->transform.Position(), place) < near)
            return enemy;
    return nullptr;
}
} // namespace

// May decline without a word: during a fight, without camera or hero, or when nobody alive is at
// the place to be shown. Callers have to ask Playing() afterwards.
void CutScene::Play() {
    FollowTarget* camera = FollowTarget::Instance.Get();
    if (Playing() || Fighting() || !camera || !TheHero::object)
        return;
    shown_ = looksAt ? WhoLivesAt(looksAt->transform.Position()) : nullptr;
    if (looksAt && !shown_)
        return;
    begun_ = Time().now;
    said_ = 0;
    // Remembered for End, as OnUpdate changes the camera's offset in each frame. The helper starts
    // where the hero stands, so the camera's target doesn't jump.
    offset_ = camera->offset;
    dolly_ = Create("Dolly");
    dolly_->transform.SetPosition(TheHero::object->transform.Position());
    camera->target = dolly_;
    if (shows)
        shows->SetActive(true);
    if (light)
        light->SetActive(true);
}

void CutScene::OnUpdate() {
    // Stands before the check for Playing because the enemy usually falls after the scene is over.
    // Clearing shown_ makes its lines settled just once.
    if (shown_ && shown_->IsDead()) {
        shown_ = nullptr;
        for (const std::string& line : lines)
            News::Settled(Locale::TextOr(line, ""));
    }
    if (!Playing())
        return;
    const float past = static_cast<float>(Time().now - begun_);
    FollowTarget* camera = FollowTarget::Instance.Get();
    if (past >= seconds || Fighting() || !camera || !dolly_ || !TheHero::object)
        return End();
    // Spreads the lines evenly: three lines in 9 seconds come at 0, 3 and 6. Without lines the
    // first condition also prevents a division by zero.
    if (said_ < lines.size() &&
        past >= seconds * static_cast<float>(said_) / static_cast<float>(lines.size()))
        News::Urgent(Locale::TextOr(lines[said_++], ""));
    const Vec3 hero = TheHero::object->transform.Position();
    // The first factor leads away from the hero, the second back to him. In a scene of 10 seconds
    // it is 0.5 after 0.8 seconds, 1 from 1.6 to 8.4 and 0 again at the end.
    const float away = Ease(past / 1.6f) * Ease((seconds - past) / 1.6f);
    dolly_->transform.SetPosition(looksAt ? glm::mix(hero, looksAt->transform.Position(), away) : hero);
    // Begins at closeness times the usual offset and widens to the full one within 9 seconds, or
    // by the end of a shorter scene.
    camera->offset = offset_ * glm::mix(closeness, 1.f, Ease(past / std::min(seconds, 9.f)));
}

// Reached from OnUpdate and OnDisable alike; the check makes a second call harmless. The light
// goes off again, but what shows refers to stays switched on.
void CutScene::End() {
    if (!Playing())
        return;
    begun_ = -1;
    if (light)
        light->SetActive(false);
    if (FollowTarget* camera = FollowTarget::Instance.Get()) {
        camera->offset = offset_;
        camera->target = TheHero::object;
    }
    if (dolly_)
        Destroy(dolly_.Get());
}

void CutScene::OnDisable() {
    End();
}

void HintTrigger::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player")
        return;
    // A trigger name may or may not be that of a hint. The event below is sent either way, also
    // for a hint already done.
    if (const auto hint = EnumFrom<Hint>(triggerName); hint && !Hints::Done(*hint))
        Hints::Ask(*hint);
    TriggerEnter(triggerName);
}

void MobInstantiateState::OnEnable() {
    TimelineActivator::CountMobs();
}

void TimelineActivator::OnStart() {
    HintTrigger::TriggerEnter.Add(*this, [this](const std::string& name) { TriggerNameEnter(name); });
    // The count is reset before Play, since objects that a scene switches on may add themselves to
    // it in OnEnable.
    if (kFirstStart.Get() && director1) {
        kCountMob.Set(0); // after a restart it is shown once more
        director1->Play();
    }
}

void TimelineActivator::CountMobs() {
    kCountMob.Set(kCountMob.Get() + 1);
}

void TimelineActivator::TriggerNameEnter(const std::string& name) {
    const bool second = name == "Scene2", third = name == "Scene3";
    CutScene* scene = second ? director2.Get() : third ? director3.Get() : nullptr;
    // For a name that is neither, this refers to kCutScene3, but scene is null then and the
    // function returns before reading it.
    const StoredValue<bool>& seen = second ? kCutScene2 : kCutScene3;
    if (!scene || !Tutorial4BunkerStarting::Instance || seen.Get())
        return;
    scene->Play();
    // A scene that declined is not marked as seen, so walking in again gives it another chance.
    if (!scene->Playing())
        return;
    seen.Set(true);
    playing_ = scene;
    JoystickSnapOff();
    if (third)
        Tutorial4BunkerStarting::Instance->HideTutorialStart();
}

void TimelineActivator::JoystickSnapOff() {
    if (!joystick)
        return;
    joystick->comesToFinger = false;
    joystick->Release();
    joystick->object->SetActive(false);
}

void TimelineActivator::OnUpdate() {
    // Asks in each frame instead of being told, so the joystick comes back however the scene
    // ended, be it by time or by a fight.
    if (!playing_ || playing_->Playing())
        return;
    playing_ = nullptr;
    if (joystick)
        joystick->object->SetActive(true);
}

} // namespace game
