using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tokens enough for somebody new: on a newcomer's way to the next fight the list of heroes opens by itself, and one press calls them.</summary>
[PerAccount]
internal static class HeroCall
{
    /// <summary>The list has so long to come, and then to settle; whoever has come is looked at once more.</summary>
    private const float Patience = 4, LookPeriod = 0.1f, Settled = 0.5f, Seen = 0.8f;

    /// <summary>The words stand so far below the button: above it one sees who would come.</summary>
    private const int Below = 140;

    /// <summary>Nobody is offered twice: who doesn't call them has reasons, and finds them later.</summary>
    private static long offered;

    /// <summary>Returns whether it leads to somebody.</summary>
    public static bool Offer()
    {
        if (!UI_Setting.IsQuiet || UI_Setting.GetInstance() is not { heroBtn.Object.ActiveInTree: true } || !FindNext() || Game.Instance.Alive() is not { } game)
            return false;
        CityWays.Open(UIPanelID.UIHeroList);
        game.StartRoutine(Lead());
        return true;
    }

    private static bool FindNext()
    {
        if (HeroNews.Callable is not { } hero || hero.ID == offered)
            return false;
        offered = hero.ID;
        return true;
    }

    private static IEnumerator Lead()
    {
        do
        {
            for (var left = Patience; left > 0 && FindButton() == null; left -= LookPeriod)
                yield return Wait.Seconds(LookPeriod);
            yield return Wait.Seconds(Settled);
            if (FindButton() is not { } button)
                yield break;
            NextStep.Point(button, "CallFriend", place: (0, -Below));
            while (playerData.GetInstance().GetHeroDataByID(offered) == null || Control.GetUIObject(UIPanelID.UILottryHeroEffect) != null)
            {
                yield return Wait.Seconds(LookPeriod);
                if (UIHeroList.instance.Alive() is not { Object.ActiveInTree: true })
                    yield break;
            }

            yield return Wait.Seconds(Seen);
        }
        while (FindNext());

        if (StoryWay.IsOn)
            Control.HideGUI(true);
    }

    private static SceneObject? FindButton() =>
        UIHeroList.instance.Alive()?._goList.Select(static row => row.ButtonToCall(offered)).FirstOrDefault(static button => button != null);
}
