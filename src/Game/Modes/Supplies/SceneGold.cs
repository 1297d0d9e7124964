using System.Globalization;
using BattleCore;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// A parade that loses coins. The level's stage says who marches; the team takes home what was gathered, which happens by itself every
/// few seconds.
/// </summary>
public partial class SceneGold : HeroTeamScene
{
    /// <summary>Seconds between two gatherings, and the worth of what lies about that asks for one at once.</summary>
    public int AutoPickCoinDelta = 5, AutoPickCoinThreshold = 10000;

    /// <summary>What was gathered.</summary>
    public float GoldCount;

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

    /// <summary>Gathers all that lies about.</summary>
    public void TriggerPickCoin() => EventManager.Instance.Trigger(new Event_AutoPickCoin(0, 0));

    public override int GetCollectionCount() => (int)GoldCount;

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

    private void OnPickCoin(Event_PickCoin coin)
    {
        GoldCount += coin.Number;
        SceneUIManager.instance.Alive()?.RefreshACTCounter(GetCollectionCount());
    }
}
