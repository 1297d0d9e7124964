using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is a door, and shuts. Whoever knocks three times has him open, outwards, onto all that stands before him, and slowly: one learns what red ground is. Then they are asked in: they walk through him and come out behind his back, and that takes him off his hinges. It is their own step: the first
/// one towards him takes them in. Whoever does nothing but strike goes in by themselves after a while; before who walks away he shuts again. After who stands there and doesn't knock he throws his mat.
/// </summary>
internal sealed class Opens(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Knocks = 3, Shake = 1;

    /// <summary>A door of his size, two knocks, how late one of them still has its word, and how long he lies there.</summary>
    private const float Size = 2.15f, Pause = 0.5f, Heard = 0.5f, Before = 0.9f, Flat = 5;

    /// <summary>They come out behind him, and beside him: nobody is hidden by him, nor stands where others come after them.</summary>
    private const float Behind = 1.5f, OutBeside = 2.5f;

    /// <summary>One sees him stand open for so long, then a step takes one in. So long he waits for that step, and so long they walk at most.</summary>
    private const float Invites = 0.5f, Patient = 5, Walks = 1.8f;

    /// <summary>One sees them walk before him, and into the light, slowly enough to laugh; then they are gone for a moment.</summary>
    private const float Pace = 3, Least = 0.3f, Beside = 1.6f, Doorway = 0.8f, Inwards = 0.75f, Inside = 0.6f;

    /// <summary>Friends stand so far beside him then.</summary>
    private const float Aside = 2.1f;

    /// <summary>He is as tall as a door: whoever stands further away has him hop after them, or one wouldn't see his face.</summary>
    private const float Near = 2, TooFar = 2.3f, HopsHigh = 0.8f;

    /// <summary>Nobody gets in behind him: whoever stands there for so long has him before them again.</summary>
    private const float Past = 0.4f, Notices = 0.6f;

    /// <summary>So long he waits for the next knock, and what his mat costs, of all health.</summary>
    private const float Patience = 3, MatCosts = 0.12f;

    /// <summary>He opens so slowly, so far to both sides and ahead, and that costs whoever still stands there so much of all health.</summary>
    private const float Opening = 1.7f, Wide = 1.4f, Long = 2.3f, NoseCosts = 0.2f;

    private const float AnswerSeconds = 2.4f, SwingSeconds = 0.2f, OverFloor = 0.02f, RingSize = 1.5f;
    private const string KnockSound = "Knock";

    private readonly List<(CharacterState Friend, Vector3 Place)> asked = [];
    private SceneObject? door, goal;
    private float nextKnock, openedAt, turns, walks, throwsMatAt = Patience, isPastFrom, enteredAt = float.MaxValue;
    private Vector3 from, corner, to;
    private int knocks;
    private bool isInside;

    public override bool IsThere => true;

    public override bool IsSeenAsThing => door != null;

    public override SceneObject? Beckons => enteredAt < float.MaxValue ? null : goal.Alive();

    /// <summary>They go into him: nobody makes room for the other.</summary>
    public override bool Carries(SceneObject who) => enteredAt < float.MaxValue && (who == Guest.Object || who == CharacterManager.Steered.Alive()?.Object);

    protected override string? Tip => door != null ? "TurnComeIn" : knocks < Knocks ? "TurnKnock" : "";

    protected override float Waits => door == null ? 16 : openedAt + Patient + 2 * Walks;

    protected override bool IsDone => Time.Seconds > enteredAt + walks + Inwards + Inside;

    public override void Begin()
    {
        base.Begin();
        Guest.StaysPut = true; // no knock drives a door out of the picture
        FaceUs();
        ComeNear();
    }

    public override void Play()
    {
        if (door == null)
        {
            FaceUs();
            if (knocks < Knocks)
                BarTheWay();
            if (knocks < Knocks && Since > throwsMatAt && CharacterManager.Steered is { isDie: false } idle)
                ThrowMat(idle);
            return;
        }

        foreach (var (friend, place) in asked)
            friend.Alive()?.pm?.Approaching(place, 0);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (enteredAt < float.MaxValue)
            GoThrough(hero, Time.Seconds - enteredAt);
        else if (EasyTouchMove.instance.Alive() is { isPress: true } ? Since > openedAt + Invites && IsComing(hero) : Since > openedAt + Patient)
            Enter(hero);
    }

    private bool IsComing(CharacterState hero) => Vector3.Dot(hero.Object.Forward, BattleUtil.Flat(Threshold() - hero.Object.Position)) > 0;

    public override void End()
    {
        Guest.StaysPut = false;
        base.End();
        if (door != null)
        {
            ShowShut(Guest, door);
            goal.Alive()?.Destroy();
            asked.ForEach(static one => Rest(one.Friend, false));
        }

        if (enteredAt == float.MaxValue)
            return;
        if (CharacterManager.playerCS.Alive() is { } hero)
            Leave(hero);
        Say("DoorWalkedThrough", AnswerSeconds);
        Mind.Outwit(null, Flat, -Guest.Object.Forward, 0.25f);
    }

    protected override void Struck(CharacterState hero)
    {
        if (knocks == Knocks || Time.Seconds < nextKnock)
            return;
        nextKnock = Time.Seconds + Pause;
        throwsMatAt = Since + Patience;
        Mind.Hush(); // the knock would wait for his line, and come too late
        Knock(Guest, hero, ++knocks);
        if (knocks == Knocks)
            Mind.CallLater(Swing, Pause);
    }

    private void Swing()
    {
        if (IsOver || Guest.isDie)
            return;
        Say("DoorOpensOut", Opening);
        var (place, ahead) = (Guest.Object.Position, Guest.Object.Forward);
        Goal(place).AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedLane)!, Guest, place, Opening, Maths.Bearing(ahead), mark =>
        {
            if (CharacterManager.Steered is { isDie: false } hero && mark.Meets(hero))
                Hurt(hero, NoseCosts * hero.maxHp);
            Open();
        }, new Vector2(Wide, Long));
    }

    private void ThrowMat(CharacterState idle)
    {
        throwsMatAt = Since + ComesBackIn + Patience;
        ComeNear();
        Say("DoorThrowsMat", AnswerSeconds);
        Pose("exclaim");
        ComeBackAt(idle, idle.maxHp * MatCosts, "doormat");
    }

    private void BarTheWay()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || Vector3.Dot(hero.Object.Position - Guest.Object.Position, IntoPicture) < Past)
        {
            isPastFrom = Since;
            return;
        }

        if (Since < isPastFrom + Notices)
            return;
        isPastFrom = throwsMatAt = Since + Patience;
        Mind.LeapTo(Ground(hero.Object.Position + IntoPicture * Near, 1, Guest.Object.Position), HopsHigh);
        Say("DoorIsPassed", AnswerSeconds);
    }

    private void ComeNear()
    {
        if (CharacterManager.Steered is { } hero && Between(hero.Object.Position, Guest.Object.Position) > TooFar)
            Mind.LeapTo(Ground(hero.Object.Position + IntoPicture * Near, 1, Middle), HopsHigh);
    }

    internal static void Knock(CharacterState door, CharacterState hero, int times)
    {
        hero.Does("knocks", door.Object);
        AudioController.Instance.PlayMusic(0, 4, door.GetMobaName() + "/Boom", door, true);
        ThirdCamera.Shake(Shake);
        var until = Time.Seconds + Heard;
        FightWords.Say(hero.Object, TI18N.GetLang(KnockSound + times), 1, () => Time.Seconds < until);
    }

    /// <summary>Both leaves fly open, and there is light inside.</summary>
    internal static SceneObject ShowOpen(CharacterState guest)
    {
        GameLibrary.SetCsInvisible(guest, true);
        var open = new SceneObject("open_doorman", guest.Object.Parent) { Position = guest.Object.Position + Vector3.UnitY * OverFloor, Rotation = guest.Object.Rotation }.LookLike("open_doorman");
        GrowTween.Begin(open, new Vector3(Size / 3, Size, Size), new Vector3(Size), SwingSeconds);
        return open;
    }

    /// <summary>What is destroyed is still drawn once, and that picture is held as he falls: nobody sees two of him.</summary>
    internal static void ShowShut(CharacterState guest, SceneObject door)
    {
        door.Active = false;
        door.Destroy();
        GameLibrary.SetCsInvisible(guest, false);
    }

    private void Open()
    {
        if (IsOver || Guest.isDie)
            return;
        (openedAt, door) = (Since, ShowOpen(Guest));
        goal = ShowRing(Guest.Object.Position + Guest.Object.Forward * Before, RingSize);
        Rolling.Dust(goal.Position);
        Say("DoorAnswers", AnswerSeconds);
        MakeRoom();
    }

    /// <summary>Friends step out of the way, and look on.</summary>
    private void MakeRoom()
    {
        var right = Maths.RightOf(Guest.Object.Forward);
        foreach (var friend in Friends)
        {
            Rest(friend, true);
            var side = Vector3.Dot(friend.Object.Position - Guest.Object.Position, right) < 0 ? -right : right;
            asked.Add((friend, Ground(goal!.Position + side * (Aside + asked.Count / 2f), 1, friend.Object.Position)));
        }
    }

    /// <summary>One sees them walk around to his threshold and into the light, and then they are gone.</summary>
    private void GoThrough(CharacterState hero, float since)
    {
        var (inside, before) = (Guest.Object.Position, Threshold());
        var gone = since - walks;
        if (gone < Inwards)
        {
            var (at, next) = gone >= 0 ? (Vector3.Lerp(before, inside, gone / Inwards), inside)
                : since < turns ? (Vector3.Lerp(from, corner, since / turns), corner) : (Vector3.Lerp(corner, before, (since - turns) / (walks - turns)), before);
            hero.Object.FaceTo(next);
            hero.Object.Position = at;
            Repeat(hero.Object, "run");
            return;
        }

        hero.Object.Position = Vector3.Lerp(inside, to, Maths.Smooth(Math.Min(1, (gone - Inwards) / Inside)));
        if (isInside)
            return;
        isInside = true;
        GameLibrary.SetCsInvisible(hero, true);
    }

    private Vector3 Threshold() => (Guest.Object.Position + Guest.Object.Forward * Before) with { Y = from.Y };

    private void Enter(CharacterState hero)
    {
        enteredAt = Time.Seconds;
        corner = from = hero.Object.Position;
        var (place, ahead) = (Guest.Object.Position, Guest.Object.Forward);
        var aside = Vector3.Dot(from - place, Maths.RightOf(ahead));
        var right = Maths.RightOf(ahead) * (aside < 0 ? -1 : 1);
        if (Vector3.Dot(from - place, ahead) < Before && Math.Abs(aside) > Doorway)
            corner = (place + ahead * Before + right * Beside) with { Y = from.Y }; // not through his leaves
        var (around, on) = (Vector3.Distance(from, corner), Vector3.Distance(corner, Threshold()));
        walks = Math.Clamp((around + on) / Pace, Least, Walks);
        turns = walks * around / Math.Max(around + on, Least);
        to = Ground(place - ahead * Behind + right * OutBeside, 1, from);
        (hero.Invincible, hero.pm!.nav.Enabled) = (true, false);
        hero.pm.canMoveSwitch++;
        hero.pm.canAttackSwitch++; // their blows can wait
        hero.pm.canSkillSwitch++;
        FightSounds.Tell("open", Guest);
    }

    private void Leave(CharacterState hero)
    {
        hero.Object.Position = to;
        hero.GetComponent<ModelRenderer>().Alive()?.StopActing("run");
        (hero.Invincible, hero.pm!.nav.Enabled) = (false, true);
        hero.pm.canMoveSwitch--;
        hero.pm.canAttackSwitch--;
        hero.pm.canSkillSwitch--;
        GameLibrary.SetCsInvisible(hero, false);
        hero.Object.FaceTo(Guest.Object.Position);
        Rolling.Dust(to);
    }
}
