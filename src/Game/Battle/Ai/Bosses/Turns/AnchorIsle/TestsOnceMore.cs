using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Her test: away from her, and then right beside her. Nobody has to wait for their mark: what is red comes down as soon as whoever steers stands where they were told to.</summary>
internal sealed class TestsOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>One reads what is red for so long at least, and has stood right for so long: whoever turns back at once has left it all the same.</summary>
    private const float Reads = 0.8f, Stands = 0.1f;

    private float askedAt, wrongAt;

    protected override string Order => "TurnStandThere";

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        askedAt = wrongAt = Since;
    }

    protected override void Threaten(CharacterState hero)
    {
        if (EffectBossWarn.Shown.FirstOrDefault(red => red.IsBy(Guest)) is not { IsSeen: true } asked || asked.Meets(hero))
            wrongAt = Since;
        else if (Since > Math.Max(askedAt + Reads, wrongAt + Stands))
        {
            Mind.EndMarks();
            asked.Land();
        }
    }
}
