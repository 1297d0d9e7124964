namespace Harbour.Game;

/// <summary>After a visit to the bell the menu looks once a second whether a free call has become due, and lights its red point.</summary>
internal sealed class FreeDrawWatch
{
    private const int GoldDraw = 1;
    private const int DiamondDraw = 2;

    private int goldDraws;
    private bool isGoldAwaited;
    private bool isDiamondAwaited;

    private static bool IsLit => RedPointManager.Instance.JudgeSysIsExistInDic(EnumRedPoint.RP_DRAW);

    /// <summary>Awaits what is still counting down; nothing while a free call waits already.</summary>
    public void Await(int goldDraws, bool isGoldAwaited, bool isDiamondAwaited)
    {
        if (!IsLit)
            (this.goldDraws, this.isGoldAwaited, this.isDiamondAwaited) = (goldDraws, isGoldAwaited, isDiamondAwaited);
    }

    public void Look()
    {
        if (isGoldAwaited && !IsLit)
        {
            isGoldAwaited = goldDraws > 0 && LightWhenDue(GoldDraw, LotteryInfoModel.Instance.goldTime);
            if (goldDraws <= 0)
                Light(GoldDraw, false);
        }

        if (isDiamondAwaited && !IsLit)
            isDiamondAwaited = LightWhenDue(DiamondDraw, LotteryInfoModel.Instance.diamondTime);
    }

    private static void Light(int draw, bool isDue) => RedPointManager.Instance.CheckSysRPointShow(
        EnumRedPoint.RP_DRAW, null, draw, isDue, static () => RedPointManager.Instance.FreshPerObjRPointState(EnumRedPoint.RP_DRAW));

    /// <summary>Whether there is still something to wait for.</summary>
    private static bool LightWhenDue(int draw, long due)
    {
        var isWaiting = due > Auxiliary.GetNowTime();
        Light(draw, !isWaiting);
        return isWaiting;
    }
}
