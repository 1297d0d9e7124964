using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The last guest of the chapter has learnt it from Forty Hats, and hides once, under a cup. The row stands a little further off, and the hero leaps to a place before it.</summary>
internal sealed class HidesUnderACup(Boss_AI mind, CharacterState guest, BossActNode act) : HidesUnderAHat(mind, guest, act)
{
    private const float StandsBefore = 2.2f, Further = 0.5f;

    /// <summary>By such a share of his size he has fitted into it, and so long one sees that.</summary>
    private const float InCup = 0.55f, CaughtSeconds = 0.8f;
    private const int Shakes = 4;

    /// <summary>No star hangs on what he has only borrowed.</summary>
    public override bool IsTrick => false;

    public override bool KeepsHisThings => true;

    protected override string Cover => "turned_cup";

    protected override float Row => base.Row + Further;

    /// <summary>Further in there is less of his floor to each side.</summary>
    protected override float MostAside => Further;

    protected override string Words => "GuessWordsCup";

    protected override string TipToWatch => "TurnWatchTheCup";

    protected override string? TipToStrike => "TurnStrikeTheCup";

    protected override bool HidesTwice => false;

    protected override float Waits => 16;

    public override void Begin()
    {
        base.Begin();
        if (CharacterManager.Steered is { isDie: false } hero)
            HopTo(hero, Beyond(Row - StandsBefore, Aside)); // one sees the row over their shoulder
    }

    protected override void ComeOut()
    {
        Mind.SitSmall(InCup, CaughtSeconds);
        Mind.Crash(Shakes, Wreck.Sags);
    }
}
