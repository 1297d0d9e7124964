using Harbour.Engine;

namespace Harbour.Client;

/// <summary>
/// Something that a player does in town, on pages that may open or not: whatever lies before them is answered first, and what can't be
/// reached is left for another day.
/// </summary>
internal abstract class Errand(Driver driver, Follower follower)
{
    protected const float LookPeriod = 0.3f, ReadingSeconds = 0.6f;
    private const int Looks = 5;

    /// <summary>What one closes: it says what one got, or that something is missing.</summary>
    private static readonly string[] Interrupting =
    [
        "HintBox/CancelBtn",
        "UIGoodsGetWayPanel/Window/CloseBtn",
        "UIPromptBox/EnsureBtn",
        "UIPostcard/Card/CloseBtn",
        "UILottryHeroEffect/SpriteBtn",
        "UILottryPetEffect/SpriteBtn",
        "UITaskRewardPanel/Close",
        "UIRewardPanel/CancelBtn",
        "UIUpgrade/Mask",
        "UIGearChoice/TakeBtn",
        "UIGearChoice/Slide/Card/1",
        "UIFoundGear/Slide/Foot/WearBtn",
        "UIResultLottery/OKBtn",
        "UIHeroAttrriPromote/MaskBg",
        "UICompounPanel/SureBtn",
    ];

    protected Driver Driver { get; } = driver;

    protected Follower Follower { get; } = follower;

    protected static Harbour.Game.playerData Player => Harbour.Game.playerData.GetInstance();

    /// <summary>Taps something, unless it doesn't come or can't be reached.</summary>
    protected bool Tap(string path, int looks = Looks) => Tap(() => Driver.FreePoint(path), () => Driver.OpenDrawerFor(path), looks);

    protected bool Tap(SceneObject thing, int looks = Looks) => Tap(() => thing == null ? null : Driver.FreePoint(thing), () => thing != null && Driver.OpenDrawerFor(thing), looks);

    /// <summary>Closes a page, whatever it still shows.</summary>
    protected void Leave(string path, int looks = 10)
    {
        Driver.Pass(ReadingSeconds);
        Tap(path, looks);
    }

    /// <summary>Says yes to a question.</summary>
    protected void Agree()
    {
        Driver.Pass(ReadingSeconds);
        if (Driver.FreePoint("HintBox/EnsureBtn") is { } yes)
            Driver.Touch(yes);
        Driver.Pass(ReadingSeconds);
    }

    /// <summary>Answers whatever lies before the page, thing after thing.</summary>
    protected void CloseInterrupting()
    {
        for (var looks = Looks; looks > 0 && Interrupting.Select(static what => Driver.FreePoint(what)).FirstOrDefault(static point => point is not null) is { } point; looks--)
        {
            Driver.Touch(point);
            Driver.Pass(ReadingSeconds);
        }
    }

    private bool Tap(Func<System.Numerics.Vector2?> find, Func<bool> open, int looks)
    {
        for (; looks > 0; looks--)
        {
            Driver.Pass(LookPeriod);
            CloseInterrupting();
            if (Follower.Hand() is { } hand)
            {
                Driver.Touch(hand.Point);
                Driver.Pass(ReadingSeconds);
                looks++;
                continue;
            }

            if (find() is null && !open())
                continue;
            Driver.LetArrive();
            if (find() is not { } point)
                continue;
            Driver.Touch(point);
            return true;
        }

        return false;
    }
}
