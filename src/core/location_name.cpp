/*
 * Supplies the table of place names and numbers, made on the first call from the described enum
 * and passed through WithNewNames.
 */
#include "core/location_name.hpp"

#include "core/new_names.hpp"

template<> std::span<const rt::Kind::Name> rt::NamesOf<game::LocationName>() {
    static const auto names = [] {
        // Comes from the BOOST_DESCRIBE_ENUM list in the header, so a place missing there is
        // missing here too.
        const auto named = DescribedNames<game::LocationName>();
        return game::WithNewNames("LocationName", {named.begin(), named.end()});
    }();
    return names;
}
