using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// One thing at a time: before a guest begins something new all that lay over him is over, he gets up on his feet, and for a moment nobody but him does anything. Blows count meanwhile as they did before.
public partial class Boss_AI
{
    /// <summary>So long he has the stage for himself; whoever has just had it needn't have it again.</summary>
    internal const float StageSeconds = 0.6f;
    private const float JustHad = 1.2f;

    /// <summary>His first words on it are heard without a number over them, for so long at most.</summary>
    private const float FirstWords = 2.5f;

    private float stageUntil = float.MinValue;
    private BossActNode? stagedFor;

    /// <summary>Nobody is asked for anything: one looks at him.</summary>
    internal bool HasStage => Time.Seconds < stageUntil;

    /// <summary>He still lies open to blows, but is on his feet.</summary>
    internal bool IsGettingUp => IsResting && hasGotUp;

    /// <summary>No number lies over him, nor over what he says then.</summary>
    internal bool IsPlainlySeen => HasStage || Time.Seconds < stageUntil + FirstWords && IsSpeaking;

    /// <summary>Whoever has something to say is heard out before he takes his stand.</summary>
    private bool IsSpeaking => FightBubble.Standing is { IsHeardOut: false } line && line.Speaker == Object;

    internal bool HasJustHadStage => Time.Seconds < stageUntil + JustHad;

    internal void TakeStage(float seconds = StageSeconds)
    {
        if (!StoryRules.IsEarly || !CharacterManager.IsSteered || thisCs.isDie)
            return;
        stageUntil = Time.Seconds + seconds;
        TakeSign();
        if (IsResting)
            GetComponent<ModelRenderer>().Alive()?.StopActing(pose);
        if (IsOutwitted)
            Lie(Vector3.UnitZ, 0);
        HUDAndHPBarManager.ForgetBlows(Object);
    }

    /// <summary>Whoever was good for nothing because the player was right gets up before he goes on.</summary>
    /// <returns>He still does.</returns>
    private bool GetsUp()
    {
        if (!IsOutwitted || hasGotUp)
            return HasStage;
        hasGotUp = true;
        TenderSpot?.Renew(StageSeconds);
        TakeStage();
        return HasStage;
    }

    /// <summary>He gathers himself for what comes next. Whom nobody has struck yet only just had the stage, as he came.</summary>
    /// <returns>He still does.</returns>
    private bool GathersFor(BossActNode next)
    {
        if (stagedFor == next || next.turn == BossTurnKind.None && next.says.Length == 0 || thisCs.currentHp >= thisCs.maxHp)
            return HasStage;
        stagedFor = next;
        if (!HasJustHadStage)
            TakeStage();
        return HasStage;
    }
}
