using System.Collections;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The player asks for levels: the hero drinks the broth that they take.</summary>
public sealed partial class HeroUpgrade
{
    private const int OneLevel = 1;
    private const int AllLevels = 2;

    /// <summary>Levels that the player has asked for, and for which the hero drinks broth first. 0 for none.</summary>
    private int wanted;

    /// <summary>From one hero to the next: they step up, and are seen to cheer.</summary>
    private const float StepsUp = 0.3f, Cheers = 0.9f;

    private bool isServing;

    /// <summary>Whoever can gain levels now, the hero on this page first.</summary>
    private static List<HeroData> Hungry => [.. NextStep.Team.Select(static hero => Player.GetHeroDataByID(hero.id)).OfType<HeroData>()
        .Where(static hero => HeroNews.Of(hero).Level).OrderBy(static hero => hero.id != Global.selectHero?.id)];

    /// <summary>Who is new has nothing to choose here: with one press the whole team has soup, one after the other.</summary>
    private IEnumerator Serve(List<HeroData> team)
    {
        isServing = true;
        foreach (var hero in team)
        {
            if (this != null && Object.ActiveInTree && Global.selectHero?.id != hero.id && UI_HeroDetaill.instance.Alive() is { } page)
            {
                Global.selectHero = hero;
                page.ChangeHero(staysHere: true);
                yield return Wait.Seconds(StepsUp);
            }

            Feed(hero);
            yield return Wait.Seconds(Cheers);
        }

        isServing = false;
    }

    /// <summary>The hero drinks what the next levels take, and has them.</summary>
    internal static void Feed(HeroData hero)
    {
        foreach (var (flask, count) in Bowls(PriceOf(hero, Math.Max(OneLevel, Ready(hero))) - Player.selfData.expPool, static _ => 0))
            ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(flask.Id, flask.Uuid, count);
        ClientSendDataMgr.GetSingle().GetHeroSend().SendDrugUpgrade(hero.id, AllLevels, C2SMessageType.ActiveWait);
    }

    /// <summary>What is drunk for missing experience.</summary>
    /// <param name="gone">How many of a flask are spoken for already.</param>
    internal static IEnumerable<(ItemData Flask, int Count)> Bowls(long missing, Func<ItemData, int> gone)
    {
        foreach (var flask in GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.ExpProp).Where(static flask => flask.Node.exp_gain > 0))
        {
            if (missing <= 0)
                yield break;
            var count = (int)Math.Min(ItemLook.Owned(flask) - gone(flask), (missing + flask.Node.exp_gain - 1) / flask.Node.exp_gain);
            missing -= count * (long)flask.Node.exp_gain;
            if (count > 0)
                yield return (flask, count);
        }
    }

    private static long PriceOf(HeroData hero, int levels) => Enumerable.Range(hero.lvl, levels).Sum(static level => (long)(Tables.Row<HeroUpGradeNode>(level)?.exp ?? 0));

    private void OnUpgradeClick()
    {
        SublineTaskManager.Instance.Leave();
        if (isServing)
            return;
        if (plain.Active && Hungry is { Count: > 0 } team && Game.Instance.Alive() is { } game)
        {
            game.StartRoutine(Serve(team));
            return;
        }

        Raise(OneLevel, notOwned: 100274, tooLittle: 100275, atLimit: 100276);
    }

    private void OnOneBtnUpgradeClick()
    {
        if (Raise(AllLevels, notOwned: 100271, tooLittle: 100272, atLimit: 100273))
            SublineTaskManager.Instance.Leave();
    }

    /// <summary>Asks for levels, or says why there are none. False when the hero isn't the player's.</summary>
    private bool Raise(int kind, int notOwned, int tooLittle, int atLimit)
    {
        if (Global.selectHero is not { } selected || Player.GetHeroDataByID(selected.id) is not { } hero)
        {
            Control.Tip(notOwned);
            return false;
        }

        var account = Tables.Row<PlayerLevelUpNode>(Player.selfData.level);
        if (account == null || hero.lvl >= account.heroLvLimit)
            Control.Tip(atLimit);
        else if (HeroNews.Experience < Needed(hero))
            Control.Tip(tooLittle);
        else
        {
            if (hd?.id != hero.id)
                Refresh();
            wanted = kind;
            GoOn();
        }

        return true;
    }

    /// <summary>Drinks what is missing for the levels, bowl by bowl, and then asks for them.</summary>
    private void GoOn()
    {
        if (wanted == 0 || hd is not { useServerAttr: true } hero)
            return;
        var levels = wanted == AllLevels ? Math.Max(OneLevel, Ready(hero)) : OneLevel;
        if (Flasks(PriceOf(hero, levels) - Player.selfData.expPool) is var (flask, count))
        {
            ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(flask.Id, flask.Uuid, count);
            return;
        }

        if (Player.selfData.expPool >= Needed(hero))
            ClientSendDataMgr.GetSingle().GetHeroSend().SendDrugUpgrade(hero.id, wanted, C2SMessageType.ActiveWait);
        wanted = 0;
    }

    /// <summary>
    /// What to drink for missing experience: the first bowls that are enough, else those that hold most. Null when nothing is
    /// missing, or left.
    /// </summary>
    private (ItemData Flask, int Count)? Flasks(long missing)
    {
        if (missing <= 0 || (expItemList.Find(item => Held(item) >= missing) ?? expItemList.MaxBy(Held))
            is not { Node.exp_gain: > 0 } flask)
            return null;
        var gain = (long)flask.Node.exp_gain;
        return (flask, (int)Math.Min(ItemLook.Owned(flask), (missing + gain - 1) / gain));

        static long Held(ItemData item) => ItemLook.Owned(item) * (long)item.Node.exp_gain;
    }
}
