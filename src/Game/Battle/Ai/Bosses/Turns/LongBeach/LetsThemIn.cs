using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has been walked through, and shuts for good. But he is a doorman: at the first knock he opens, and now all who wait behind the player see it. Whoever steps beside him holds the door for them: they
/// come running, and he is run over. If nobody does they come all the same, a little later, and he is up again the sooner; whoever stands in their way is run over, too.
/// </summary>
internal sealed class LetsThemIn(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Between the knock and the door, how wide they run, how far on, and what it costs whoever stands there. If nobody comes he shuts again.</summary>
    private const float Pause = 0.4f, Wide = 0.8f, On = 2.5f, Costs = 0.25f, Flat = 9, FlatByThemselves = 4, Patient = 6;

    /// <summary>Where one holds the door: beside him, off their way. So long they wait to be asked in.</summary>
    private const float Beside = 2.4f, Before = 0.4f, PostSize = 1.6f, Polite = 5;

    /// <summary>One reads what he forbids before one does it. He isn't beaten before all of them have been over him.</summary>
    private const float Reads = 1.25f, Tread = 3;

    /// <summary>He gets up, and shuts beyond whoever has walked through him: one sees him, his carpet, and from the front who comes running over it.</summary>
    private const float Back = 1.6f, Farthest = 4, LeapsHigh = 0.6f, GetsUp = 0.35f;

    private const float AnswerSeconds = 2;

    private SceneObject? door, post;
    private Vector3 way = -IntoPicture;
    private float openedAt = float.MaxValue, comeAt = float.MaxValue;
    private bool hasKnocked, isHeld, isInTheWay, isRunOver;

    /// <summary>He stands open, they are asked in, and nobody comes yet.</summary>
    public bool AwaitsThem => door != null && comeAt == float.MaxValue && (isHeld || Time.Seconds > openedAt + Polite);

    public override SceneObject? Beckons => isHeld ? null : post.Alive();

    public override bool IsThere => true;

    public override bool IsSeenAsThing => door != null;

    protected override string? Tip => door == null ? "TurnKnock" : Beckons != null ? "TurnHoldDoor" : isInTheWay ? "TurnStepAside" : "";

    /// <summary>Whoever was run over hasn't stepped aside.</summary>
    public override bool IsAnswered => IsDone && isHeld && !isRunOver;

    protected override float Waits => 16;

    protected override bool IsDone => Time.Seconds > (comeAt < float.MaxValue ? comeAt : openedAt + Patient);

    public override void Begin()
    {
        base.Begin();
        Guest.StaysPut = true;
        FaceUs();
        if (CharacterManager.Steered is not { } hero)
            return;
        var past = Vector3.Dot(hero.Object.Position - Middle, IntoPicture);
        var place = Ground(Middle + IntoPicture * Math.Clamp(past + Back, 0, Farthest), 1, Middle);
        Mind.CallLater(() => Mind.LeapTo(place, LeapsHigh), GetsUp);
    }

    public override void Play()
    {
        if (door == null)
        {
            FaceUs();
            return;
        }

        if (CharacterManager.Steered is not { } hero)
            return;
        isInTheWay |= EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);
        if (Beckons is { } place && comeAt == float.MaxValue && Between(place.Position, hero.Object.Position) < PostSize / 2)
            Hold(hero);
    }

    /// <summary>Now the player is the doorman.</summary>
    private void Hold(CharacterState hero)
    {
        isHeld = true;
        post!.Destroy();
        hero.Object.FaceTo(Guest.Object.Position + Guest.Object.Forward * On);
        hero.GetComponent<ModelRenderer>().Alive()?.Act("holds", isQuick: true);
        Mind.Hush(); // the answer would wait for his own line, and come too late
        FightWords.Say(hero.Object, TI18N.GetLang("HoldsTheDoor"), AnswerSeconds);
    }

    /// <summary>They are here in so many seconds: the ground is red from where they stand, through him, and on.</summary>
    public void Come(Vector3 from, float seconds)
    {
        comeAt = Time.Seconds + seconds;
        post.Alive()?.Destroy();
        way = BattleUtil.Flat(Guest.Object.Position - from);
        Goal(from).AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedLane)!, Guest, from, seconds, Maths.Bearing(way), mark =>
        {
            if (CharacterManager.Steered is { isDie: false } hero && mark.Meets(hero))
            {
                isRunOver = true;
                Hurt(hero, Costs * hero.maxHp);
                hero.AddStatesOf(Thrown, Guest);
            }
        }, new Vector2(Wide, way.Length() + On));
    }

    public override void End()
    {
        base.End();
        Guest.StaysPut = false;
        post.Alive()?.Destroy();
        if (door == null)
            return;
        Opens.ShowShut(Guest, door);
        Mind.Outwit(null, isHeld ? Flat : FlatByThemselves, way, 0.25f);
        Mind.Health.HoldOut(Tread);
    }

    protected override void Struck(CharacterState hero)
    {
        if (hasKnocked)
            return;
        hasKnocked = true;
        if (Since > Reads)
            Mind.Hush();
        Opens.Knock(Guest, hero, 1);
        Mind.CallLater(Open, MathF.Max(Pause, Reads - Since)); // an early knock counts, too
    }

    private void Open()
    {
        if (IsOver || Guest.isDie)
            return;
        openedAt = Time.Seconds;
        door = Opens.ShowOpen(Guest);
        post = ShowRing(Ground(Guest.Object.Position + Guest.Object.Forward * Before + HerosSide * Beside, 1, Middle), PostSize);
        Mind.Hush();
        Say("DoorByHabit", AnswerSeconds);
    }
}
