/*
 * Turns a blow into an attempt to open: the damage is handed back but never counted.
 * ApplayDamage() asks Unlock() for the key if the chest is locked, then Open() drops the contents
 * and may remove the chest. OnGui() tells a player nearby whether he can open it, without using up
 * the key. The flag actived ends both the blows and the hint.
 */
#include "rpglayer/character/damage_manager.hpp"
#include "rpglayer/enemies/drop_item.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/style_manager.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

// Opens to a blow of whoever carries its key.
class LockedChest : public DamageManager {
public:
    int KeyItem = 0;
    bool RemoveItemKey = true; // it is used up
    bool RemoveChest = true, Locked = true;
    std::string OpenAnimationName = "Open";
    std::vector<Ref<Object>> ItemDropAfterDead;
    int ItemLifeTime = 10;     // seconds
    float ChestTimeRemove = 4; // seconds
    Asset<Sound> SoundOpen, SoundActive, SoundLocked;
    bool actived = false; // opened

    int ApplayDamage(int damage, Vec3, Object* attacker) override {
        // An opened chest stands for ChestTimeRemove seconds, or for good without RemoveChest; it
        // must not pay out again.
        if (actived)
            return damage;
        // An unlocked chest skips Unlock(), so it costs no key. A blow without an attacker, or
        // from one without an inventory, can't open a locked one.
        if (Locked && !Unlock(attacker ? attacker->Get<CharacterInventory>() : nullptr))
            Play(SoundLocked);
        else
            Open();
        return damage;
    }
    // Whoever comes near reads what it takes.
    void OnGui() override {
        constexpr float near = 3; // metres
        const Camera* camera = Camera::Main();
        const auto* player = actived ? nullptr : FindFirst<PlayerManagerDB>();
        const Vec3 place = object->transform.Position();
        // A point behind the camera could still be projected onto the screen, so it is sorted out
        // first.
        if (!camera || !player || glm::distance(player->object->transform.Position(), place) > near ||
            IsBehind(*camera, place))
            return;
        SkinOfScene().Apply();
        const auto* keys = player->object->Get<CharacterInventory>();
        // The same test as in Unlock(), so that the hint agrees with what a blow will do.
        const std::string text = Caption(
            !Locked || (keys && keys->IsExist(KeyItem)) ? "Strike it open" : "Locked: the trader sells keys");
        const Vec2 at = OnScreen(*camera, place), size = Gui::LabelSize(text) + Vec2(20, 10);
        // Centred under the point: at x 400, a text 100 wide gets a box of 120 from 340 to 460.
        const Gui::Box box{at.x - size.x / 2, at.y + 15, size.x, size.y};
        Gui::Picture(box, "bar", {0, 0, 0, 0.55f});
        Gui::Label(box, text);
    }
    DESCRIBE(LockedChest, (DamageManager), KeyItem, RemoveItemKey, RemoveChest, Locked, OpenAnimationName,
             ItemDropAfterDead, ItemLifeTime, ChestTimeRemove, SoundOpen, SoundActive, SoundLocked)

private:
    void Play(const Asset<Sound>& sound) const {
        if (!sound.name.empty())
            PlaySoundAt(sound.name, object->transform.Position());
    }
    // True only if the key was there; one piece of it is taken, and only with RemoveItemKey.
    bool Unlock(CharacterInventory* keys) const {
        if (!keys || !keys->IsExist(KeyItem))
            return false;
        Play(SoundActive);
        if (RemoveItemKey)
            keys->RemoveItem(KeyItem, 1);
        return true;
    }
    void Open() {
        Play(SoundOpen);
        if (auto* clips = object->Get<ClipPlayer>(); clips && clips->Has(OpenAnimationName))
            clips->Queue(OpenAnimationName);
        if (auto* solid = object->Get<Collider>())
            solid->SetEnabled(false); // what falls out must reach the ground
        DropItem(ItemDropAfterDead, *object, static_cast<float>(ItemLifeTime));
        actived = true;
        if (RemoveChest)
            Destroy(object, ChestTimeRemove);
    }
};
REGISTER_COMPONENT(LockedChest)

} // namespace game::rpg
