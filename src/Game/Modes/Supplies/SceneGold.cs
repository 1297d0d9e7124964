using System.Globalization;
using System.Numerics;
using BattleCore;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// A parade that loses coins. The level's stage says who marches; the team takes home what was gathered, which happens by itself
/// every few seconds. What rolls away belongs to whoever runs after it, for as long as it lies there.
/// </summary>
public partial class SceneGold : HeroTeamScene
{
    /// <summary>Seconds between two gatherings, and the worth of what lies about that asks for one at once.</summary>
    public int AutoPickCoinDelta = 5, AutoPickCoinThreshold = 10000;

    /// <summary>What was gathered.</summary>
    public float GoldCount;

    /// <summary>
    /// So many purses roll away from each row that is beaten, so far, and lie there so long. Each is worth this share of the
    /// parade.
    /// </summary>
    private const int FoesOfRow = 3, PursesOfRow = 3;
    private const float Nearest = 2.5f, Farthest = 4.5f, PurseSeconds = 5, PurseShare = 0.03f, PurseReach = 0.6f,
        LookPeriod = 0.2f;

    /// <summary>They have to be seen among feet.</summary>
    private const float PurseSize = 1.6f;

    private readonly List<SceneObject> purses = [];
    private int beaten, caught;

    /// <summary>The nearest purse.</summary>
    public override SceneObject? Beckons => player is { } hero
        ? purses.Where(static purse => purse != null && purse.Active)
            .MinBy(purse => Vector3.Distance(purse.Position, hero.Object.Position)) : null;

    protected override SceneType OwnType => SceneType.ACT_GOLD;

    public override void InitScene()
    {
        ReadSettings();
        Global.isFB = true;
        Global.heroFightType = DungeonHeroFightType.Three;
        CreateTeam();
        base.InitScene();
        EventManager.Instance.AddListener<Event_PickCoin>(OnPickCoin);
        CallEvery(TriggerPickCoin, AutoPickCoinDelta, AutoPickCoinDelta);
    }

    public override (string Icon, string Words) Deed => ("coin-cart", string.Join("  ·  ", Deeds()));

    /// <summary>Gathers all that lies about.</summary>
    public void TriggerPickCoin() => EventManager.Instance.Trigger(new Event_AutoPickCoin(0, 0));

    public override int GetCollectionCount() => (int)GoldCount;

    /// <summary>A purse was reached.</summary>
    public override void CollectItems(int count)
    {
        caught += count;
        Take(count * PurseShare * (sceneNode?.gold ?? 0));
    }

    public override void RemoveCs(CharacterState cs)
    {
        var wasFoe = enemy.Contains(cs);
        base.RemoveCs(cs);
        if (wasFoe && ++beaten % FoesOfRow == 0 && !isDungeonsEnd && CharacterManager.Steered is not null)
            LosePurses(cs.Object.Position);
    }

    protected override float SecondsUntilReturn => 8;

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (CoinControl.CUR_TOTAL_COINS >= AutoPickCoinThreshold)
            TriggerPickCoin();
    }

    /// <summary>A parade without an end is won by whoever lasts long.</summary>
    protected override void HeroDeadHandle(CharacterState dead)
    {
        if (GetMCurHeroNotDieCount() == 0 && UIActivtityModel.IsEndless(ActivityIndex._1, sceneNode?.SceneId ?? 0))
            WinCondition(true, false);
        else
            base.HeroDeadHandle(dead);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<Event_PickCoin>(OnPickCoin);
        base.OnDestroyed();
    }

    private IEnumerable<string> Deeds()
    {
        if (purses.Count > 0)
            yield return string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("PursesCaught"), caught, purses.Count);
        if (GoldCount > 0 && GameLibrary.receiveGolds > GoldCount)
            yield return string.Format(CultureInfo.InvariantCulture,
                TI18N.GetLang(purses.Count > 0 ? "BonusOnTop" : "GatheredAndBonus"),
                FerrowUtil.Amount((int)GoldCount), FerrowUtil.Amount(GameLibrary.receiveGolds - (int)GoldCount));
    }

    private void ReadSettings()
    {
        foreach (var row in DatasManager.Instance.GetDatas<BattleConfigData>() ?? [])
        {
            if (!int.TryParse(row.Value, CultureInfo.InvariantCulture, out var number) || number <= 0)
                continue;
            if (row.Key == "COIN_STAGE_AUTO_PICK_COIN_DELTA")
                AutoPickCoinDelta = number;
            else if (row.Key == "COIN_STAGE_AUTO_PICK_COIN_COIN_THRESHOLD")
                AutoPickCoinThreshold = number;
        }
    }

    private void LosePurses(Vector3 from)
    {
        if (purses.Count == 0)
            CallEvery(TellOfPurse, LookPeriod, LookPeriod);
        for (var i = 0; i < PursesOfRow; i++)
        {
            var way = Maths.Towards(Chance.Range(0, 360));
            if (!Navigation.Nearest(from + way * Chance.Range(Nearest, Farthest), out var place, Farthest, Navigation.WalkMask))
                continue;
            var purse = new SceneObject("Purse", Object) { Position = place };
            foreach (var (part, model) in (ReadOnlySpan<(string, string)>)[("Look", "purse"), ("Ring", "ring_gold")])
                new SceneObject(part, purse) { LocalScale =
                    new Vector3(part == "Look" ? PurseSize : 1) }.LookLike(model);
            var body = purse.AddComponent<SphereCollider>();
            (body.Radius, body.IsTrigger) = (PurseReach, true);
            purse.AddComponent<BuffPoint>().resultType = BuffPoint.ResultType.ActivitySmallPurse;
            purses.Add(purse);
            CallLater(() => purse.Alive()?.Destroy(), PurseSeconds);
        }
    }

    /// <summary>Said when one can be seen.</summary>
    private void TellOfPurse()
    {
        if (isDungeonsEnd)
            CancelCalls(TellOfPurse);
        if (!purses.Exists(static purse => purse != null && purse.Active
            && Camera.Main.Alive()?.ToViewport(purse.Position) is { X: > 0.1f and < 0.9f, Y: > 0.1f and < 0.9f, Z: > 0 }))
            return;
        CancelCalls(TellOfPurse);
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("PursesRoll"));
    }

    private void OnPickCoin(Event_PickCoin coin) => Take(coin.Number);

    private void Take(float gold)
    {
        GoldCount += gold;
        SceneUIManager.instance.Alive()?.RefreshACTCounter(GetCollectionCount());
    }
}
