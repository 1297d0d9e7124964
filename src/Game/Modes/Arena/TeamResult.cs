/*
 * Turns the damage kept in each ArenaPlayer into two side totals and a ranked row for each hero. A
 * derived panel fills damageHeroList and then calls RefreshDamage, which splits the list by
 * groupIndx, 1 for the own side and 0 for the other.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a fight between two teams ended, with what everybody has dealt.</summary>
public abstract class TeamResult : Component
{
    /// <summary>The whole sides, and their heroes.</summary>
    public DamageItem mDamageItem, dDamageItem;
    public List<DamageItem> mitem = [], ditem = [];

    [NotContent] public List<ArenaPlayer> damageHeroList = [];
    protected bool isWin;
    protected SceneType mCurSceneType;

    /// <summary>Who did most stands first.</summary>
    protected void RefreshDamage()
    {
        var (own, theirs) = (SideOf(1), SideOf(0));
        // Sums are cut to whole numbers after adding, so two heroes with 10.6 each show 10 and 10
        // under a total of 21.
        var (mDamage, dDamage) = (own.Sum(static hero => hero.damage), theirs.Sum(static hero => hero.damage));
        // Sides are measured against both together, heroes below against their own side: 300 to
        // 100 gives 300 of 400.
        mDamageItem.RefreshUI(null, (int)mDamage, (int)(mDamage + dDamage), dDamage != 0);
        dDamageItem.RefreshUI(null, (int)dDamage, (int)(mDamage + dDamage), mDamage != 0);
        Show(mitem, own, (int)mDamage);
        Show(ditem, theirs, (int)dDamage);
    }

    protected static void ForgetPlaces() => Global.mrk = Global.drk = Global.dPhoto = Global.maxRk = Global.diamond = 0;

    private static void Show(List<DamageItem> rows, ArenaPlayer[] heroes, int all)
    {
        // Rows without a hero are hidden.
        foreach (var (i, row) in rows.Index())
        {
            if (i < heroes.Length)
                row.RefreshUI(heroes[i].playerData, (int)heroes[i].damage, all, false);
            else
                row.Object.Active = false;
        }
    }

    private ArenaPlayer[] SideOf(uint side) =>
        [.. damageHeroList.Where(hero => hero.groupIndx == side).OrderByDescending(static hero => hero.damage)];
}
