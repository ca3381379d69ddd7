// What the store sells. A value is a pack's key, such as "pack_24", and a variant: how many at once.
#pragma once

#include "runtime/scene/describe.hpp"

// clang-format off
#define PACK_NAMES \
    pack_4_1, pack_5_1, pack_6_1, pack_11_1, pack_12_1, pack_13_1, pack_14_1, pack_23_1, pack_24_1, \
    pack_24_2, pack_24_3, pack_25_1, pack_25_2, pack_25_3, pack_26_1, pack_26_2, pack_26_3, pack_27_1, \
    pack_27_2, pack_27_3, pack_28_1, pack_28_2, pack_28_3, pack_29_1, pack_29_2, pack_29_3, pack_30_1, \
    pack_31_1, pack_32_1, pack_33_1, pack_34_1, pack_35_1, pack_36_1, pack_37_1, pack_38_1, pack_39_1, \
    pack_40_1, pack_41_1, pack_42_1, pack_43_1, pack_44_1, pack_45_1, pack_46_1, pack_47_1, pack_48_1, \
    pack_49_1, pack_50_1, pack_51_1, pack_52_1, pack_53_1, pack_54_1, pack_55_1, pack_56_1, pack_57_1, \
    pack_58_1, pack_59_1, pack_60_1, pack_61_1, pack_62_1, pack_63_1, pack_64_1, pack_65_1, pack_66_1, \
    pack_67_1, pack_68_1, pack_69_1, pack_70_1, pack_71_1, pack_72_1, pack_73_1, pack_74_1, pack_75_1, \
    pack_76_1, pack_77_1, pack_78_1, pack_79_1, pack_80_1, pack_81_1, pack_82_1, pack_83_1, pack_84_1, \
    pack_85_1, pack_86_1, pack_87_1, pack_88_1, pack_89_1, pack_90_1, pack_91_1, pack_92_1, pack_93_1, \
    pack_94_1, pack_95_1, pack_96_1, pack_97_1, pack_98_1, pack_99_1, pack_100_1, pack_101_1, \
    pack_102_1, pack_103_1, pack_104_1, pack_105_1, pack_106_1, pack_107_1, pack_108_1, pack_109_1, \
    pack_110_1, pack_111_1, pack_112_1
// clang-format on

namespace game {

// Saved offers and statistics hold the values.
enum class Pack : int { _unknown = -1, PACK_NAMES };
BOOST_DESCRIBE_ENUM(Pack, _unknown, PACK_NAMES)

enum class SecretItemGroup : int { none, red, yellow, green, blue }; // the colour of a field of the wheel
BOOST_DESCRIBE_ENUM(SecretItemGroup, none, red, yellow, green, blue)

namespace EnumUtil {

Pack ToPack(
    std::string_view value); // without regard to case; _unknown, and a line in the log, for a wrong name

} // namespace EnumUtil

} // namespace game
