/*
 * Holds one gate of the expedition and reads it from the server's maps. The constructor takes in
 * who is at the gate; TakeTeam seats the heroes, then hands those still standing and their
 * formation to Global, where SceneExpedition finds them when it sets up the fight.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A gate of the expedition, and who holds it.</summary>
public sealed class ExpeditionEnmey
{
    public const int Opponent = 1, Chest = 2, Friend = 3;

    private const int Seats = 7;

    public int pid;
    public int skinId;
    public string enemyIcon = "";
    public Atlas? enemyAtls;
    public string enemyName = "";
    public int enemyLevel;
    public int enemyPower;
    public int enemyIndex;
    public int defenseType; // the opponent's formation
    public int type; // 1 enemy, 2 treasure, 3 help of a friend
    public int grade;

    /// <summary>By place, the fallen too.</summary>
    public HeroData?[] herolist = new HeroData?[Seats];

    public ExpeditionEnmey()
    {
    }

    /// <summary>As the server tells of the gate.</summary>
    internal ExpeditionEnmey(int gate, JsonMap told)
    {
        enemyIndex = gate;
        (pid, skinId, enemyName) = (AscertainUtil.TryGetInt(told, "pid", 0), AscertainUtil.TryGetInt(told, "skId", 0),
            AscertainUtil.TryGetString(told, "pnm", ""));
        (enemyLevel, enemyPower) = (AscertainUtil.TryGetInt(told, "plv", 0), AscertainUtil.TryGetInt(told, "pfc", 0));
        (type, grade) = (AscertainUtil.TryGetInt(told, "type", 0), AscertainUtil.TryGetInt(told, "grade", 0));
        if (DatasManager.Instance.GetData<SkinData>(skinId) is { } skin)
            (enemyIcon, enemyAtls) = (skin.iconName, ResourceManager.Instance.GetUIAtlas("UIHeroHead"));
    }

    /// <summary>The heroes who wait here. Only those who still stand will fight.</summary>
    internal void TakeTeam(object? heroes, JsonMap told)
    {
        herolist = new HeroData?[Seats];
        foreach (var (seat, hero) in (heroes as JsonMap[] ?? []).Take(Seats).Index())
        {
            // Without a positive id the seat stays null, and those after it keep their places.
            if (AscertainUtil.TryGetLong(hero, "hid", 0) is > 0 and var id)
                herolist[seat] = Read(id, hero);
        }

        // The fallen become null instead of being left out, because the index is the seat:
        // SceneExpedition lets seat 6 come later. With 0 health in seat 2, Global has null there,
        // while herolist still holds the hero.
        Global.ExpeEnemyHeros = [.. herolist.Select(static hero => hero is { currentExpeditionHp: not 0 } ? hero : null)];
        Global.ExpeEnemyHerosDefenseType = defenseType = AscertainUtil.TryGetInt(told, "pln", defenseType);
    }

    private static HeroData Read(long id, JsonMap told)
    {
        var hero = new HeroData(id, AscertainUtil.TryGetInt(told, "hlv", 1), AscertainUtil.TryGetInt(told, "hgrd", 1),
            AscertainUtil.TryGetInt(told, "hstr", 1), false);
        // A value's position is the attribute's number. Values beyond the end of finalAttrs are
        // dropped, and one that is no number counts as 0.
        foreach (var (type, value) in (told.GetValueOrDefault("hattr") as Array ?? Array.Empty<object>()).Cast<object?>()
            .Take(hero.finalAttrs.Length).Index())
            hero.finalAttrs[type] = Json.TryNumber<float>(value, out var number) ? number : 0;
        // Has to follow the attributes: where no health is told, the hp just read stands in, so
        // the hero is unhurt.
        hero.currentExpeditionHp = AscertainUtil.TryGetInt(told, "cehp", (int)hero.finalAttrs[(int)AttrType.hp]);
        return hero;
    }
}
