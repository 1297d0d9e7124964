using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is a door, and shuts. Whoever knocks three times is asked in: they walk through him and come out behind his back, and that takes him off his hinges. It is their own step: any key that
/// walks takes them in. Nobody misses it: whoever does nothing but strike goes in by themselves after a while.
/// </summary>
internal sealed class Opens(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Knocks = 3, Shake = 1;

    /// <summary>A door of his size, two knocks, the way through him and out, and how long he lies there.</summary>
    private const float Size = 2.15f, Pause = 0.5f, Through = 1.5f, Behind = 2.4f, Threshold = 0.9f, Reach = 0.75f, Flat = 5;

    /// <summary>One sees him stand open for so long, then a step takes one in, in so many seconds at most. So long he waits for that step.</summary>
    private const float Invites = 0.5f, Walks = 1.6f, Patient = 7;

    /// <summary>For so much of the way one sees them go in.</summary>
    private const float Seen = 0.55f;

    /// <summary>Friends stand so far beside him then.</summary>
    private const float Aside = 2.1f;

    private const float AnswerSeconds = 2.4f, SwingSeconds = 0.2f, OverFloor = 0.02f, RingSize = 1.5f;
    private const string KnockSound = "Knock";

    private readonly List<(CharacterState Friend, Vector3 Place)> asked = [];
    private SceneObject? door, goal;
    private CharacterState? drawn;
    private float nextKnock, openedAt, drawnAt, enteredAt = float.MaxValue;
    private Vector3 from, to;
    private int knocks;
    private bool isInside;

    public override bool IsThere => true;

    public override SceneObject? Beckons => enteredAt < float.MaxValue ? null : goal.Alive();

    protected override string? Tip => door == null ? "TurnKnock" : "TurnComeIn";

    protected override float Waits => door == null ? 16 : openedAt + Patient + 2 * Walks;

    protected override bool IsDone => Time.Seconds > enteredAt + Through;

    public override void Begin()
    {
        base.Begin();
        FaceUs();
    }

    public override void Play()
    {
        if (door == null)
        {
            FaceUs();
            return;
        }

        foreach (var (friend, place) in asked)
            friend.Alive()?.pm?.Approaching(place, 0);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (enteredAt < float.MaxValue)
            GoThrough(hero, Math.Min(1, (Time.Seconds - enteredAt) / Through));
        else if (HasStepped && BattleUtil.ReachPos(hero.Object.Position, goal!.Position, Reach) || drawn != null && Since > drawnAt + Walks)
            Enter(hero);
        else if (drawn != null)
            hero.pm!.ComeTo(goal!.Position);
        else if (Since > openedAt + (IsStepping ? Invites : Patient))
            Draw(hero);
    }

    public override void End()
    {
        base.End();
        if (door != null)
        {
            door.Destroy();
            goal.Alive()?.Destroy();
            GameLibrary.SetCsInvisible(Guest, false);
            asked.ForEach(static one => Rest(one.Friend, false));
            LetGo();
        }

        if (enteredAt == float.MaxValue)
            return;
        if (CharacterManager.playerCS.Alive() is { } hero)
            Leave(hero);
        Say("DoorWalkedThrough", AnswerSeconds);
        Mind.Outwit(null, Flat, to - Guest.Object.Position, 0.25f);
    }

    protected override void Struck(CharacterState hero)
    {
        if (door != null || Time.Seconds < nextKnock)
            return;
        nextKnock = Time.Seconds + Pause;
        Knock(Guest, hero, ++knocks);
        Mind.Hush();
        if (knocks == Knocks)
            Mind.CallLater(Open, Pause);
    }

    internal static void Knock(CharacterState door, CharacterState hero, int times)
    {
        AudioController.Instance.PlayMusic(0, 4, door.GetMobaName() + "/Boom", door, true);
        ThirdCamera.Shake(Shake);
        FightWords.Say(hero.Object, TI18N.GetLang(KnockSound + times), 1);
    }

    /// <summary>Both leaves fly open, and there is light inside.</summary>
    internal static SceneObject ShowOpen(CharacterState guest)
    {
        GameLibrary.SetCsInvisible(guest, true);
        var open = new SceneObject("open_doorman", guest.Object.Parent) { Position = guest.Object.Position + Vector3.UnitY * OverFloor, Rotation = guest.Object.Rotation }.LookLike("open_doorman");
        GrowTween.Begin(open, new Vector3(Size / 3, Size, Size), new Vector3(Size), SwingSeconds);
        return open;
    }

    private void Open()
    {
        if (IsOver || Guest.isDie)
            return;
        (openedAt, door) = (Since, ShowOpen(Guest));
        goal = ShowRing(Guest.Object.Position + Guest.Object.Forward * Threshold, RingSize);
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

    /// <summary>Whoever has only knocked, and stands there already, goes in at their next step: it is theirs.</summary>
    private bool HasStepped => Since > openedAt + Invites && IsStepping;

    private static bool IsStepping => EasyTouchMove.instance.Alive() is { isPress: true };

    /// <summary>One sees them walk into the light, and then they are gone.</summary>
    private void GoThrough(CharacterState hero, float gone)
    {
        var (inside, before) = (Guest.Object.Position, goal!.Position with { Y = from.Y });
        var steps = 2 * gone / Seen; // first before him, and not through his leaf
        hero.Object.Position = steps < 1 ? Vector3.Lerp(from, before, steps) : steps < 2 ? Vector3.Lerp(before, inside, steps - 1) : Vector3.Lerp(inside, to, Maths.Smooth((gone - Seen) / (1 - Seen)));
        if (gone < Seen)
        {
            hero.Object.FaceTo(steps < 1 ? before : inside);
            Repeat(hero.Object, "run");
        }
        else if (!isInside)
        {
            isInside = true;
            GameLibrary.SetCsInvisible(hero, true);
        }
    }

    /// <summary>Their blows can wait.</summary>
    private void Draw(CharacterState hero)
    {
        (drawn, drawnAt) = (hero, Since);
        hero.pm!.canAttackSwitch++;
        hero.pm.canSkillSwitch++;
    }

    private void LetGo()
    {
        if (drawn.Alive() is not { pm: { } motion })
            return;
        motion.canAttackSwitch--;
        motion.canSkillSwitch--;
        drawn = null;
    }

    private void Enter(CharacterState hero)
    {
        enteredAt = Time.Seconds;
        from = hero.Object.Position;
        to = Ground(Guest.Object.Position - Guest.Object.Forward * Behind, 1, from);
        (hero.Invincible, hero.pm!.nav.Enabled) = (true, false);
        hero.pm.canMoveSwitch++;
        FightSounds.Tell("open", Guest);
    }

    private void Leave(CharacterState hero)
    {
        hero.Object.Position = to;
        hero.GetComponent<ModelRenderer>().Alive()?.StopActing("run");
        (hero.Invincible, hero.pm!.nav.Enabled) = (false, true);
        hero.pm.canMoveSwitch--;
        GameLibrary.SetCsInvisible(hero, false);
        hero.Object.FaceTo(Guest.Object.Position);
        Rolling.Dust(to);
    }
}
