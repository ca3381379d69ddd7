#pragma once

#include "crafting/recipe_item.hpp"
#include "items/mails.hpp"
#include "store/rations.hpp"

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// The mailbox in the store's window: a row for each entry, from which the player takes a stack at a time.
class StoreMailBox : public rt::Component, public Mails, public Rations {
public:
    static inline rt::Ref<StoreMailBox> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Object> mailContent, mailItem; // below which the rows stand; what a row looks like
    rt::Ref<rt::Object> empty;                 // shown when there is no mail

    // The way to hand things to the player outside his bag, whether the store is open or not.
    static void NewMailItem(ItemName item, int number, int days) { AddMailItem(item, number, days); }

    void OpenMailBox(bool value);
    void CloseMailBox() { OpenMailBox(false); }

    struct Take {
        Entry mail; // as it was
        int wanted = 0, moved = 0;
    };
    Take takeItem(int index); // into the bag: at most a stack, as far as there is room

    static inline rt::Signal<const Take&> Took;
    // True with the first take since it was opened; false with every later one, and when it closes without
    // any.
    static inline rt::Signal<bool> MailOpen;

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(StoreMailBox, (rt::Component), window, mailContent, mailItem, empty)

private:
    static int Move(const Entry& mail, int index, int wanted); // units that found room
    bool checkMail = false;                                    // opened, and nothing taken yet
};

// A row of it.
class MailItem : public rt::Component {
public:
    rt::Ref<RecipeItem> icon;
    rt::Ref<rt::Text> descrition, number, timer;
    rt::Ref<rt::Object> message; // why it isn't taken
    int ID = -1;                 // entry

    void Show(int index);
    void takeItem();
    DESCRIBE(MailItem, (rt::Component), icon, descrition, number, timer, message, takeItem)

private:
    double fullUntil_ = 0; // real time
};

} // namespace game
