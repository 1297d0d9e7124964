using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Once a second the menu looks whether a free draw, a meal or a gift for time played has become due, and lights its red point.
// A watch ends as soon as that is settled.
public sealed partial class UI_Setting
{
    private const int GoldDraw = 1;
    private const int DiamondDraw = 2;
    private const int Meal = 2;
    private const int OnlineGift = 4;
    private const int FreeGoldDraws = 5;

    /// <summary>The first meals of the table are today's; later rows repeat them.</summary>
    private const int Meals = 3;

    private int GoldBuyfreeCount;
    private bool isShowGoldTime;
    private bool isShowDiamondTime;

    private List<MealAttrNode> temMealList = [];

    /// <summary>The meal that was taken last: its day as yyyyMMdd, then its number.</summary>
    private string lastMeal = "";
    private bool noUpdateEnergy = true;

    private long temOnLineRewardTime;
    private bool isUpdateOnlineTime;

    private static bool IsDrawLit => RedPointManager.Instance.JudgeSysIsExistInDic(EnumRedPoint.RP_DRAW);

    private static bool IsWelfareLit => RedPointManager.Instance.JudgeSysIsExistInDic(EnumRedPoint.RP_WELFARE);

    /// <summary>Watches the free draws: how many are left for gold, and whether their time is still running.</summary>
    public void SetFreshValue(int freeNum, bool isShowGold, bool isShowDiamond)
    {
        if (!IsDrawLit)
            (GoldBuyfreeCount, isShowGoldTime, isShowDiamondTime) = (freeNum, isShowGold, isShowDiamond);
    }

    /// <summary>Watches the free draws from the server's values.</summary>
    public void InitFreshGoldData(int goldCount, long goldTime, long DiamondTime)
    {
        if (IsDrawLit || !CityWays.IsOpen(Altar))
            return;
        var draws = LotteryInfoModel.Instance;
        (draws.goldDrawCount, draws.goldTime, draws.diamondTime) = (goldCount, goldTime, DiamondTime);
        GoldBuyfreeCount = Math.Max(0, FreeGoldDraws - goldCount);
        isShowGoldTime = GoldBuyfreeCount > 0;
        isShowDiamondTime = true;
        if (!isShowGoldTime)
            Light(EnumRedPoint.RP_DRAW, GoldDraw, false);
    }

    /// <summary>Watches the meals, from the one that was taken last.</summary>
    public void SetGetEnergyData(string _energyTime, bool noUpdate)
    {
        noUpdateEnergy = true;
        if (noUpdate || IsWelfareLit)
            return;
        temMealList = [.. QvDataNodeTable<MealAttrNode>.GetSingleton().DataNodeList?.Values.Where(static m => m.releassed == 1) ?? []];
        lastMeal = _energyTime;
        noUpdateEnergy = false;
        Light(EnumRedPoint.RP_WELFARE, Meal, false);
    }

    /// <summary>Watches the gifts for time played: the seconds until the next, and how many were taken.</summary>
    public void SetOnlineRewardInitData(long rewardTime, int getRewardCount, bool isUpdate)
    {
        isUpdateOnlineTime = false;
        if (!isUpdate || IsWelfareLit)
            return;
        temOnLineRewardTime = rewardTime;
        var isOneLeft = getRewardCount < (QvDataNodeTable<OnlineRewardNode>.GetSingleton().DataNodeList?.Count ?? 0);
        isUpdateOnlineTime = isOneLeft && rewardTime > 0;
        if (!isUpdateOnlineTime)
            Light(EnumRedPoint.RP_WELFARE, OnlineGift, isOneLeft);
    }

    protected override void OnOneSecondFunc()
    {
        ShowTextureTip.Instance.OnOneSecondFunc();
        if (isShowGoldTime)
            CheckGoldDraw();
        if (isShowDiamondTime && !IsDrawLit)
            isShowDiamondTime = CheckDraw(DiamondDraw, LotteryInfoModel.Instance.diamondTime);
        if (isUpdateOnlineTime)
            CheckOnlineGift();
        if (!noUpdateEnergy)
            CheckMeal();
    }

    private static void Light(EnumRedPoint type, int id, bool isShow) => RedPointManager.Instance.CheckSysRPointShow(
        type, null, id, isShow, () => RedPointManager.Instance.FreshPerObjRPointState(type));

    /// <summary>Lights a free draw once its time has come; says whether there is still something to wait for.</summary>
    private static bool CheckDraw(int draw, long due)
    {
        var isWaiting = due > Auxiliary.GetNowTime();
        Light(EnumRedPoint.RP_DRAW, draw, !isWaiting);
        return isWaiting;
    }

    private void CheckGoldDraw()
    {
        if (IsDrawLit)
            return;
        isShowGoldTime = GoldBuyfreeCount > 0 && CheckDraw(GoldDraw, LotteryInfoModel.Instance.goldTime);
        if (GoldBuyfreeCount <= 0)
            Light(EnumRedPoint.RP_DRAW, GoldDraw, false);
    }

    private void CheckOnlineGift()
    {
        if (IsWelfareLit || temOnLineRewardTime < 1)
        {
            isUpdateOnlineTime = false;
            Light(EnumRedPoint.RP_WELFARE, OnlineGift, true);
        }

        if (temOnLineRewardTime > 0)
            temOnLineRewardTime--;
    }

    private void CheckMeal()
    {
        if (IsWelfareLit)
        {
            noUpdateEnergy = true;
            return;
        }

        var now = TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime());
        var clock = now.Hour * 10000 + now.Minute * 100 + now.Second;
        if (temMealList.Take(Meals).FirstOrDefault(m => m.startTime <= now.Hour && m.endTime * 10000 >= clock) is not { } meal)
            return;
        var number = meal.id > Meals ? meal.id - Meals : meal.id;
        var thisMeal = long.Parse(now.ToString("yyyyMMdd", CultureInfo.InvariantCulture) + number, CultureInfo.InvariantCulture);
        var isWaiting = long.TryParse(lastMeal, NumberStyles.Integer, CultureInfo.InvariantCulture, out var last) && last < thisMeal;
        Light(EnumRedPoint.RP_WELFARE, Meal, isWaiting);
        noUpdateEnergy = isWaiting;
    }
}
