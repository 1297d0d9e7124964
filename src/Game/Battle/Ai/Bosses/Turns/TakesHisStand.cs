using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// At a quarter of his bar he takes a breath, says one thing, and then all that his fight has taught comes once more, topped: his row says how. Whom the end of it hits meets it again, a few times.
/// Then he has nothing left, and the player's next blow is his end.
/// </summary>
internal sealed class TakesHisStand(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>One looks at him for so long; before he does it again he is only pleased with himself.</summary>
    private const float Breath = 1.2f, Laughs = 0.9f;

    /// <summary>What hits within so many seconds of its end has hit with the end of it.</summary>
    private const float AtTheEnd = 1.2f, Settles = 0.25f;

    private const float OpenSeconds = 6;

    /// <summary>He draws himself up for it.</summary>
    private const float Grows = 1.15f;

    private const int Most = 3;

    private float layAt = Breath;
    private int times;
    private bool isLaid, isOut;

    protected override bool IsDone => isOut;

    protected override float Longest => CharacterManager.IsSteered ? float.MaxValue : 0;

    public override float LeftByBlows => Boss_AI.StandsAt;

    public override bool ShowsFace => !isLaid;

    public override void Begin()
    {
        base.Begin();
        FaceUs();
        Mind.Grow(Grows);
        Pose("victory");
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (!isLaid)
        {
            if (Since < layAt || !EffectBossWarn.MayAim)
                return;
            isLaid = true;
            Mind.LayMarks(Act);
            return;
        }

        if (Mind.MarksFor > -Settles)
            return;
        if (hero.MarkedAt < Engine.Time.Seconds - Settles - AtTheEnd || ++times == Most)
        {
            isOut = true;
            return;
        }

        (isLaid, layAt) = (false, Since + Laughs);
        Pose("laugh");
    }

    public override void End()
    {
        base.End();
        Mind.Grow(1, stays: true);
        if (isOut)
            Mind.GiveAll(OpenSeconds);
    }
}
