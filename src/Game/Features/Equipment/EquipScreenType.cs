namespace Harbour.Game;

/// <summary>What a list of equipment can be narrowed down to: colours, worn, not worn.</summary>
public enum EquipScreenType { None = 0, White = 1, Green = 2, Blue = 3, Violet = 4, Orange = 5, AlreadyEquip = 6, NotEquip = 7 }

/// <summary>Takes the choice: for each type itself, or none where it isn't wanted.</summary>
public delegate void EquipScreenTypeDelegate(EquipScreenType[] chosen);
