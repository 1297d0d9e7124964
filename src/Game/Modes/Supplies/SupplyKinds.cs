using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A way to supplies, with a line-up of its own.</summary>
public abstract class SupplyKind : TeamKind
{
    public override bool NotesFights => true;

    public override ScreenParts Parts => ScreenParts.Clock;

    public override void Leave(UITheBattle result) => result.GoTo(UIPanelID.UIExpeditionEnterPanel);
}

/// <summary>The Payday Parade.</summary>
public sealed class ParadeKind : SupplyKind
{
    public override HeroData?[] LineUp => Global.actGold;

    public override bool HasWard => true;

    public override bool CallsFoes => true;

    public override ScreenParts Parts => base.Parts | ScreenParts.Coins;

    public override string? Warning => "gongji";

    /// <summary>Whoever the level puts there hunts the cart.</summary>
    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) =>
        isFixed ? monster.GetOrAddComponent<EscoerMonster_AI>() : base.MindOfMonster(monster, isFixed);
}

/// <summary>The Old Warehouse, for strength: the heavy things.</summary>
public class WarehouseKind : SupplyKind
{
    public override HeroData?[] LineUp => Global.actPower;

    /// <summary>Who comes last shall be met.</summary>
    public override float GuestsLast => 8;

    public override int ActsOf => LevelNumbers.MapOf(3) + 1;

    public override ScreenParts Parts => base.Parts | ScreenParts.Waves;
}

/// <summary>For agility: the quick things, whom magic misses.</summary>
public sealed class QuickWarehouseKind : WarehouseKind
{
    public override HeroData?[] LineUp => Global.actAgile;

    public override bool MagicHurts => false;

    public override float GuestsLast => 6;
}

/// <summary>For intelligence: the clever things, whom only magic reaches.</summary>
public sealed class CleverWarehouseKind : WarehouseKind
{
    public override HeroData?[] LineUp => Global.actIntel;

    public override bool BlowsHurt => false;

    public override float GuestsLast => 3;
}
