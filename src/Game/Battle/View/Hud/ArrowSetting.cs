using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The arrow beside the hero that points at the nearest foe, or place from which foes come, while none is in the picture; at a cart before all, and between fights at what somebody has lost. At a camp it only calls for help: where foes come from is shown at the edges.</summary>
public sealed class ArrowSetting : Component
{
    private const string Template = "Effect/Prefabs/UI/zhiyin";
    private const float Height = 0.18f;

    /// <summary>So far before the hero the camera sees it over their head.</summary>
    private const float Ahead = 1.8f;

    /// <summary>Where somebody stands on it, or right before it, it lies further ahead.</summary>
    private const float Step = 0.7f, Furthest = 3.2f, Covers = 0.65f, Pace = 5;

    /// <summary>Where buttons would hide it, it lies nearer to the hero, and its tip so far from them.</summary>
    private const float Nearest = 0.8f, Tip = 24;

    /// <summary>It turns so fast, in degrees: it never flips. Round an edge it leads to where one is after so many steps, not to the edge.</summary>
    private const float Turns = 300, Leads = 3;

    /// <summary>It comes once it has been wanted for so long: as one thing ends the next one may only be about to begin.</summary>
    private const float Settles = 0.6f;

    private readonly NavigationPath path = new();
    private float ahead = Ahead;
    private float? bearing, side;
    private Vector3 size = Vector3.One;
    private float wantedSince = float.MaxValue;

    /// <summary>What one sees; active while there is somewhere to go.</summary>
    public SceneObject? arrow;
    public SceneObject? target;

    public bool IsShown => arrow.Alive() is { Active: true };

    public void ShowArrow(SceneObject target)
    {
        this.target = target;
        wantedSince = Math.Min(wantedSince, Time.Seconds);
        if (arrow != null && Time.Seconds >= wantedSince + Settles)
            arrow.Active = true;
    }

    public void HideArrow()
    {
        wantedSince = float.MaxValue;
        if (arrow == null || !arrow.Active)
            return;
        arrow.Active = false;
        bearing = side = null;
        if (CharacterManager.player.Alive() is { } hero)
            SceneBaseManager.TurnDirectionArrow(hero, null);
    }

    /// <summary>The player has done something else: that way.</summary>
    internal void Leap()
    {
        const float larger = 1.7f, seconds = 0.35f;
        if (IsShown)
            GrowTween.Begin(arrow!, size * larger, size, seconds);
    }

    protected override void OnCreated()
    {
        arrow = ResourceManager.Instance.LoadPrefab(Template).Alive()?.Copy();
        size = arrow.Alive()?.LocalScale ?? size;
        HideArrow();
    }

    protected override void OnFrame()
    {
        AutoTest();
        if (arrow.Alive() is not { Active: true } shown)
            return;
        if (target.Alive() is not { } goal || CharacterManager.player is not { } hero)
        {
            HideArrow();
            return;
        }

        var way = WayTo(goal.Position, hero.Position) with { Y = 0 };
        var forward = way;
        if (way != Vector3.Zero)
        {
            way = Maths.Towards(Turned(ref bearing, Maths.Bearing(way)), way.Length());
            forward = Maths.Towards(Turned(ref side, Maths.Bearing(way) + AsideOfGuest(way, hero.Position)), 1);
        }

        var free = Ahead;
        while (free < Furthest && IsCovered(hero.Position + forward * free, hero))
            free += Step;
        while (free > Nearest && IsUnderButtons(hero.Position + forward * free))
            free -= Step / 2;
        ahead = Maths.MoveTowards(ahead, free, Pace * Time.Delta);
        shown.Position = hero.Position + forward * ahead + new Vector3(0, Height, 0);
        // Wherever it lies, it points at what it means.
        if (way != Vector3.Zero)
            shown.LookAt((hero.Position + Vector3.Normalize(way) * MathF.Max(way.Length(), 2 * Furthest)) with { Y = shown.Position.Y });
        SceneBaseManager.TurnDirectionArrow(hero, way);
    }

    private static float Turned(ref float? now, float wanted)
    {
        now = now is { } last ? last + Math.Clamp(Maths.DeltaAngle(last, wanted), -Turns * Time.Delta, Turns * Time.Delta) : wanted;
        return now.Value;
    }

    /// <summary>Where a guest stands on the way it lies at his side, so far off the way in degrees.</summary>
    private static float AsideOfGuest(Vector3 way, Vector3 from)
    {
        const float room = 2, most = 40;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest || SceneBaseManager.IsCarried(guest.Object))
            return 0;
        var (to, ahead) = (BattleUtil.Flat(guest.Object.Position - from), Vector3.Normalize(way));
        var (along, aside) = (Vector3.Dot(to, ahead), Vector3.Dot(to, Maths.RightOf(ahead)));
        if (along <= 0 || along > way.Length() - room / 2 || MathF.Abs(aside) > room) // what is right at him is where he is
            return 0;
        var round = Maths.Bearing(to - Maths.RightOf(ahead) * (aside < 0 ? -room : room));
        return Math.Clamp(Maths.DeltaAngle(Maths.Bearing(way), round), -most, most);
    }

    /// <summary>Where a gap lies between them it leads round that.</summary>
    private Vector3 WayTo(Vector3 goal, Vector3 from)
    {
        const float sees = 5;
        var straight = goal - from;
        var ahead = from + straight * Math.Min(1, sees / Math.Max(sees, straight.Length()));
        if (!Navigation.Ray(from, ahead, out _, Navigation.WalkMask) || !Navigation.FindPath(from, goal, Navigation.WalkMask, path))
            return straight;
        var (last, left) = (from, Leads);
        foreach (var corner in path.Corners.Skip(1))
        {
            var length = Vector3.Distance(last, corner);
            if (length >= left)
                return Vector3.Lerp(last, corner, left / length) - from;
            (last, left) = (corner, left - length);
        }

        return straight;
    }

    /// <summary>Red ground lies there, or on the way: whoever follows an arrow looks at nothing else.</summary>
    private static bool LeadsOverRed(CharacterState hero, Vector3 goal)
    {
        var (from, way) = (hero.Object.Position, BattleUtil.Flat(goal - hero.Object.Position));
        for (var far = 0f; far < way.Length(); far += Step)
        {
            if (EffectBossWarn.IsMarkedFor(hero, from + way * (far / way.Length()), isSeen: true))
                return true;
        }

        return EffectBossWarn.IsMarkedFor(hero, goal, isSeen: true);
    }

    private static bool IsUnderButtons(Vector3 place) => Camera.Main is { } camera && camera.ToScreen(place).Y < FightTouch.BandHeight + Tip;

    private static bool IsCovered(Vector3 place, SceneObject hero)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene || ThirdCamera.instance.Alive() is not { } camera)
            return false;
        var before = place - camera.IntoPicture * Covers;
        return scene.agents.Exists(unit => unit.IsStanding() && unit.Object != hero
            && (BattleUtil.ReachPos(unit.Object.Position, place, Covers) || BattleUtil.ReachPos(unit.Object.Position, before, Covers)));
    }

    protected override void OnDisabled() => HideArrow();

    protected override void OnDestroyed()
    {
        if (arrow != null)
            arrow.Destroy();
    }

    /// <summary>Who has run ahead of the cart they see home is led back to it.</summary>
    private static SceneObject? LostCart(SceneBaseManager scene) =>
        scene.escortNPC.Alive() is { isDie: false } cart && !BattleUtil.IsInView(cart.Object.Position) ? cart.Object : null;

    /// <summary>On lanes the way is known, and on open maps nobody has to be fought.</summary>
    private static bool hideArrowScene() => GameLibrary.CheckSceneType(SceneType.MB1) || GameLibrary.CheckSceneType(SceneType.Dungeons_MB1)
        || ThirdCamera.IsOnOpenMap;

    private void AutoTest()
    {
        if (CharacterManager.player is not { } hero || hideArrowScene())
        {
            HideArrow();
            return;
        }

        if (SceneBaseManager.instance.Alive() is not { } scene || Camera.Main == null)
            return;
        if (SceneBaseManager.GuestIsWatching || DeedLine.IsUrgent && !DeedLine.LeadsOffRed || DeedLine.HasToWait)
            HideArrow(); // one has to stand still, the ground shows the way off it, or what is asked for has to wait itself
        else if (HomeBell.IsDance && !DeedLine.AsksForHelp)
            ShowNextFight(scene, hero); // those who dance are to be struck, and nothing else is asked for
        else if (LostCart(scene) is { } cart)
            ShowArrow(cart);
        else if (CharacterManager.Steered is { } steered && scene.Beckons.Alive() is { } call)
        {
            if (SceneBaseManager.GuestLetsGuess && call == SceneBaseManager.GuestCalls || DeedLine.LetsTry && BattleUtil.IsInView(call.Position) || !DeedLine.IsUrgent && LeadsOverRed(steered, call.Position) || BattleUtil.ReachPos(call.Position, hero.Position, Ahead + Step)) // it would lie beyond it, or lead onto red ground
                HideArrow();
            else
                ShowArrow(call);
        }
        else if (scene.LostNearby(hero.Position) is { } lost)
            ShowArrow(lost);
        else if (scene.Sight is { IsAnsweredNow: true })
            HideArrow(); // they are on their way home: nobody has to go back for them
        else
            ShowNextFight(scene, hero);
    }

    private void ShowNextFight(SceneBaseManager scene, SceneObject hero)
    {
        const float inSight = 8, comes = 5, behind = 3; // specks at the upper edge lead nobody on, and who is near comes by themselves; one looks ahead, and not for who has been left behind
        if (!GameLibrary.CheckSceneType(SceneType.TD) && !scene.IsGuestOnHisWay && scene.NextFight(hero.Position, place => BattleUtil.ReachPos(place, hero.Position, Vector3.Dot(place - hero.Position, ThirdCamera.Into) < -behind / 2 ? behind : BattleUtil.IsInView(place) ? inSight : comes)) is { } place && !BattleUtil.ReachPos(place.Position, hero.Position, Ahead))
            ShowArrow(RunsAhead.OnTheWay.Alive() is { } guest && BattleUtil.IsInView(guest.Position) && Vector3.Dot(guest.Position - hero.Position, ThirdCamera.Into) > 0 ? guest : place); // it never leads past whoever one follows
        else
            HideArrow();
    }
}
