#include "quests/errands/quest_tables.hpp"

#include "runtime/storage/load_once.hpp"

namespace game {

const QuestTables& QuestTables::Get() {
    static const QuestTables none;
    const auto* tables = rt::LoadRecordOnce<QuestTables>("quests", "errands");
    return tables ? *tables : none;
}

} // namespace game
