/*
 * Puts together the names, descriptions and hints of recipes and categories, either from the item
 * definitions of the results or from the recipe's own texts. Localized texts are looked up by
 * term, with a plain text to fall back on.
 */
#include "items/crafting_blueprint.hpp"

#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/locale.hpp"

namespace game {

namespace {

std::string JoinedNames(const std::vector<ItemAmountRow>& rows,
                        std::string (*nameOf)(const ItemDefinition&)) {
    std::string names;
    // Two results give "A, B", and none gives an empty name.
    for (const ItemAmountRow& row : rows)
        names += (names.empty() ? "" : ", ") + nameOf(ItemManager::database()[row.item]);
    return names;
}

} // namespace

// A customName wins here even when the result's texts are used, while nameLocalize then ignores
// it. So a stored name can stay fixed and the player still reads the item's name.
std::string CraftingBlueprint::name() const {
    return useItemResultNameAndDescription && customName.empty()
               ? JoinedNames(resultItems, [](const ItemDefinition& item) { return item.name; })
               : customName;
}

std::string CraftingBlueprint::nameLocalize() const {
    return useItemResultNameAndDescription
               ? JoinedNames(resultItems, [](const ItemDefinition& item) { return item.nameLocalize(); })
               : rt::Locale::TextOr(customName, customName);
}

std::string CraftingBlueprint::description() const {
    if (!useItemResultNameAndDescription)
        return customDescription;
    return resultItems.empty() ? "" : ItemManager::database()[resultItems[0].item].descriptionLocalize();
}

std::string CraftingBlueprint::hintLocalize() const {
    // Furniture that needs a floor and has no term of its own shares the term "NeedsFloor1".
    const bool onFloor = constructionType == ConstructionTypes::Furniture &&
                         needConstructionType == ConstructionTypes::Floor && _hintLocalize.empty();
    return rt::Locale::TextOr("Building_Popup/" + (onFloor ? "NeedsFloor1" : _hintLocalize), hint);
}

std::string CraftingCategory::nameLocalize() const {
    return rt::Locale::TextOr("Crafting_Category_Name/" + name + "_Desc_Label", name);
}

} // namespace game
