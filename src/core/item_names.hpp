// The items that code names, in the order of their ids, which saved games hold. A new item needs no line
// here: it gets its number in content/names.json. Two names hold a Cyrillic letter that looks Latin (244,
// 248): copy them, don't type them. Include it in .cpp files only.
#pragma once

#include "core/item_name.hpp"

// clang-format off
#define ITEM_NAMES \
    Clothes_BagNormal, Clothes_BagMilitary, Clothes_BagTactical, Money_Gold, Food_Meat, Food_Water, \
    Weapons_Katana, Weapons_Bat, Weapons_Shovel, Food_Crackers, Food_Jerky, Food_Steak, Food_Soda, \
    Food_Energy, Food_Conserved, Food_Yucca, Food_YuccaCooked, Food_BriarDrink, Food_Beer, Food_Alcohol, \
    Food_Eggs, Heal_Bandage, Heal_FirstAid, Resources_DenseFabric, Resources_InsulatingTape, \
    Resources_PieceofCloth, Resources_PineBoard, Resources_PineLogs, Resources_Rope, Resources_Limestone, \
    Weapons_StoneAxe, Food_Berries, Resources_IronIngot, Resources_Nails, Building_Floor1, \
    Resources_AluminumSheet, Resources_AluminumWire, Resources_AluminumIngot, Resources_Batteries, \
    Resources_SprayWhitePaint, Resources_CanisterWithGasoline, Resources_MotorcycleFuelTank, \
    Resources_UniversalFuelTank, Resources_Bauxite, Resources_Bolts, Resources_BarrelofOil, \
    Resources_Trotyl, Resources_MotorcycleFork, Resources_AirFilter, Resources_TungstenOre, \
    Resources_TungstenBar, Resources_Wrench, Resources_GoldWatches, Resources_Charcoal, Resources_OakBoard, \
    Resources_OakLogs, Resources_IronPlate, Resources_IronOre, Resources_SprayYellowPaint, Resources_Lock, \
    Resources_SprayGreenPaint, Resources_GoldBar, Resources_StoneBrick, Resources_Camera, \
    CardAccess_SkiptoASector, CardAccess_SkiptoBSector, CardAccess_SkiptoCSector, CardAccess_SkiptoDSector, \
    CardAccess_SkiptoFSector, CardAccess_SkiptoRSector, CardAccess_SkiptoZSector, Resources_Leather, \
    Resources_MotorcycleWheel, Resources_Vehiclewheel, Resources_TruckWheel, Resources_SprayRedPaint, \
    Resources_LightBulb, Resources_CopperOre, Resources_CopperBar, Resources_MetalPipe, \
    Resources_ScrapMetal, Resources_Fur, Resources_Chip, Resources_MobilePhone, Resources_WeaponDetails, \
    Resources_ParabolicAntenna, Resources_PackofCigarettes, Resources_SawforTruck, Resources_Bearing, \
    Resources_Powder, Resources_Wire, Resources_EmptyBank, Resources_EmptyBottle, Resources_VegetableFiber, \
    Resources_RubberParts, Resources_YuccaSeeds, Resources_Sulfur, Resources_SprayBluePaint, \
    Resources_Spirit, Resources_SteelPlate, Resources_SteelIngot, Resources_CouponforCombatAmmunition, \
    Resources_CouponforSurvivalKit, Resources_CoupontoSupply, Resources_Transistor, \
    Resources_VehicleTransmission, Resources_TuningMotorcycleMilitary, \
    Resources_TuningMotorcycleSplashintheNight, Resources_TuningMotorcycleWomanStyle, \
    Resources_TuningMotorcycleSafari, Resources_TuningMotorcycleGhostRider, \
    Resources_TuningMotorcycleBlueSky, Resources_TuningMotorcycleZombieStyle, \
    Resources_TuningMotorcycleManStyle, Resources_TuningMotorcycleBreakingBad, \
    Resources_TuningMotorcycleBones, Resources_SignalAmplifier, Resources_FlashDrive, Resources_Flashlight, \
    Resources_EnginePart, Resources_SprayBlackPaint, Resources_ConnectingRod, Resources_AnimalSkin, \
    Resources_Electronics, Resources_AshenBoard, Resources_AshenLog, Weapons_AK47, Weapons_Beretta, \
    Weapons_Glock, Weapons_None3, Weapons_Pickaxe, Weapons_Axe, Weapons_GolfStick, Weapons_Spear, \
    Weapons_Sledgehammer, Weapons_Crossbow, Weapons_M16, Weapons_Machete, Weapons_AK47WithSilencer, \
    Weapons_AK47WithCollimatorSight, Weapons_AK47WithAnEnlargedShop, Weapons_AK47WithOpticalSightAndOther, \
    Weapons_Hammer, Weapons_Crowbar, Weapons_Destroyer, Weapons_SVD, Weapons_Club, Weapons_StonePickaxe, \
    Weapons_Remington700, Weapons_UZMachinegun, Weapons_DeadlyBludgeon, Weapons_Shotgun, Weapons_Revolver, \
    Weapons_MachineGun, Weapons_M16WithSilencer, Weapons_M16WithCollimatorSight, \
    Weapons_M16WithAnEnlargedShop, Weapons_M16WithOpticalSight, Weapons_M16Modified, \
    Weapons_GlockWithSilencer, Weapons_GlockWithCollimatorSight, Weapons_GlockModifed, \
    Weapons_GlockWithFlashlight, Weapons_None2, Weapons_BigKnife, Weapons_DeadlyClub, \
    Weapons_PipeCarryingDeath, Building_Wall1, Furniture_Bonfire, Building_Door1, Building_Window1, \
    Clothes_BaseballCap, Clothes_KevlarHelmet, Clothes_GasMask, Clothes_TacticalCap, Clothes_Hat, \
    Clothes_SpecialForcesHelmet, Clothes_AssaultHelmet, Clothes_SpecialForcesBoots, Clothes_MilitaryBoots, \
    Clothes_KevlarBoots, Clothes_Sneakers, Clothes_WorkingBoots, Clothes_AssaultBoots, \
    Clothes_SpecialForcesArmor, Clothes_MilitaryBodyArmor, Clothes_KevlarBodyArmor, Clothes_Jacket, \
    Clothes_Shirt, Clothes_ReinforcedJacket, Clothes_ReinforcedShirt, Clothes_AssaultArmoredVest, \
    Clothes_MilitaryPants, Clothes_Jeans, Clothes_KevlarPants, Clothes_ReinforcedJeans, \
    Clothes_ReinforcedPants, Clothes_PantsWithPockets, Clothes_SpecialForcesPants, Clothes_AssaultPants, \
    Furniture_Garden, Furniture_Moto, Furniture_Box, Weapons_Samopal, Furniture_CarpentryTable, \
    Furniture_MeltingPlant, Furniture_Generator, Building_Floor2, Building_Floor3, Building_Wall2, \
    Building_Wall3, Building_Door2, Building_Door3, Building_Window2, Building_Window3, \
    Furniture_WaterCollector, Resources_Garbage, Furniture_Turret, Furniture_Radio, Furniture_MiddleBox, \
    Furniture_ArmorerDesk, Furniture_MeatDryer, Furniture_StoneCutter, Furniture_BigBox, Furniture_Bed, \
    Furniture_MedicalTable, Furniture_Sofa, Furniture_Stakes, Furniture_HomePlant, Furniture_Lamp, \
    Resources_WeaponsBox, Furniture_SewingTable, Furniture_WorkbenchNails, Furniture_SkinDryer, \
    Furniture_Carpet, Food_Chips, Food_Peanuts, Food_MapleSyrup, Food_PeanutPaste, Food_Chocolate, \
    Food_Spinach, Food_Beans, Food_MeatPreserve, Resources_Coffee, Resources_Deficientсhip, \
    Resources_Spares, Food_Whiskey, Resources_Photo, Resources_Сigars, Resources_Medicine, \
    Resources_BrainsOfZombies, Food_CupOfCoffee, Furniture_Plate, Resources_WheatGrains, Resources_Wheat, \
    Resources_Flour, Food_Bread, Food_Sandwich, Resources_IronForging, Furniture_Mill, Furniture_BreadMaker, \
    Furniture_TrapForZombies, Weapons_BrassKnuckles, Furniture_CarpetOfDeerskin, Furniture_SolarBattery, \
    Resources_TitaniumIngot, Furniture_Smithy, Furniture_WaterTank, Furniture_FlagStock, \
    Furniture_CrossCountryVehicle, Furniture_Hangglider, Heal_StopRadin, Resources_ZombiesPieceOfFlesh, \
    Resources_WeaponsBox2, Food_Omelet, Heal_GreenStimulants, Heal_RedStimulants, Heal_BlueStimulants, \
    Heal_Health, Heal_Reanimator, VehiclesCompleted_MotoCompleted, \
    VehiclesCompleted_CrossCountryVehicleCompleted, VehiclesCompleted_HanggliderCompleted, \
    FurnitureCompleted_RadioCompleted, FurnitureCompleted_GeneratorCompleted, \
    FurnitureCompleted_SolarBatteryCompleted, Resources_BottleWithGasoline, Resources_DragonTongue, \
    Resources_Deadleaf, Resources_Snakeleaf, Resources_Fireleaf, Resources_Bloodbloom, \
    Heal_DragonTongueTincture, Heal_DeadleafTincture, Heal_SnakeleafTincture, Heal_FireleafTincture, \
    Heal_BloodbloomTincture, Heal_RageStimulant, Heal_BandageSnakeleafTincture, Food_Mutafrukt1, \
    Food_Mutafrukt2, Food_Mutafrukt3, Food_Mutafrukt4, Heal_ResistanceToDamage, Food_DecoctionOfMutafruct1, \
    Food_DecoctionOfMutafruct2, Food_DecoctionOfMutafruct3, Food_DecoctionOfMutafruct4, \
    Trash_EmptyGreyBottle, Trash_EmptyGreenBottle, Trash_BluePlasticCanister, Trash_EmptySprayCan, \
    Trash_EmptyBeerBottle, Trash_EmptyWhiskeyBottle, Trash_DogsBowl, Trash_MeasuringCup, \
    Trash_ChemicalFlask, Trash_Tweezers, Trash_Pen, Trash_Hacksaw, Trash_Oiler, Trash_CoffeeCan, \
    Trash_BiometricScanner, Trash_AlarmClock, Trash_MilitaryMicrocircuit, Trash_Ashtray, Trash_Dictaphone, \
    Trash_CapacityWithLiquidNitrogen, Trash_PoliceBadge, Trash_Pot, Trash_Coffeepot, Trash_RatPoison, \
    Trash_MedicalScissors, CardAccess_SectorAPass, CardAccess_SectorZPass, Weapons_SpikedBat, \
    Resources_AngleGrinder, Resources_GasCutting, Trash_Microscope, Trash_PowerfulMicroscope, \
    Trash_TableFan, Trash_Screwdriver, Trash_Blowtorch, Trash_Typewriter, Trash_SilverPlug, \
    Trash_SilverPocketWatch, Trash_Scalpel, Trash_TurpentineBottle, Trash_Toaster, \
    Trash_ImprovedGuidanceChip, Trash_AntifreezeBottle, Trash_ElectroschemeOfTheRobot, \
    Resources_WeaponRepairKit, Resources_ArmorRepairKit, Furniture_Safe, Weapons_Twohandedsword, \
    Building_Floor4, Building_Wall4, Building_Door4, Building_Window4, Heal_StableSmellGenome, \
    Heal_HealthRegenerator, Heal_AcceleratorV, Resources_TitaniumOre, Furniture_ImprovedMeltingPlant, \
    Weapons_GaussShotgun, Resources_BlueprintBlasterGun, Resources_BlueprintBlasterShotgun, \
    Resources_BlueprintHealthRegenerator, Resources_BlueprintAcceleratorV, Weapons_BlasterGun, \
    Weapons_BlasterShotgun, Resources_XpBoosters, Resources_WifiModule, FurnitureCompleted_ImprovedRadio
// clang-format on

namespace game {

// Completes the enum that core/item_name.hpp only declares, with the same underlying int, so other
// headers can use ItemName without this list. No name has a value of its own, so they count up
// from 0: Clothes_BagNormal is 0, Money_Gold 3, Resources_PineLogs 27. Putting in, removing or
// moving a name shifts all those behind it, and a stored "ID=27" would then mean another item. A
// name may be respelled without changing its number, but content files that use the old spelling
// must follow. Don't write "= 5" behind a name either: rt::NamesOf cuts the same list at its
// commas and would take that as part of the name.
enum class ItemName : int { ITEM_NAMES };

} // namespace game
