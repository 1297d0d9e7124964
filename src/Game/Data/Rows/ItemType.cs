namespace Harbour.Game;

/// <summary>What kind of item it is. The numbers are stored in tables and messages.</summary>
public enum ItemType
{
    Equip = 1, Material = 2, MaterialChip = 3, GoldProp = 4, ExpProp = 5, SoulStone = 6, HeroCard = 7, Rune = 8,
    RecoverProp = 9, SweptVolume = 10, JewelBox = 11, TaskGoods = 12, Horn = 13, Money = 14, Mount = 15, Pet = 16,
    ZhanDuiExp = 17, Skin = 18, EnchantMaterial = 19, EnchantProp = 20, EnchantDrawing = 21, EquipMentDrawing = 22,
    RandomEquipment = 23, CommonItem = 24, GiftBag = 25, PetSkill = 26, PetExp = 27, Debris = 29,
}
