using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What his whole fight was about he throws now: toast, or cake, each larger than the last, and faster. It comes to whoever plays, wherever they run, and a ring closes at their feet: whoever strikes as it has closed sends it back into his
/// face, which takes this piece of his bar at once. What they miss bounces, comes down on red ground, and then he throws it once more.
/// </summary>
internal sealed class Pelts(Boss_AI mind, CharacterState guest, BossActNode act, string thing) : TakesHisStand(mind, guest, act)
{
    /// <summary>He throws from so far away: one sees it come. He leaps there, and holds it up first.</summary>
    private const float Away = 3, Nearest = 2.5f, Furthest = 4, LeapsHigh = 1, Holds = 0.5f;

    /// <summary>So long it is in the air, each for so much less than the last, and so much longer for who has missed one.</summary>
    private const float Flies = 1.1f, Faster = 0.1f, Slower = 0.35f;

    /// <summary>It is met by whoever strikes so soon before it arrives, or so late; from so much earlier on that is too soon. As the rings meet it has so far to come, and whoever has missed one is called so much sooner.</summary>
    private const float Window = 0.6f, Hasty = 0.3f, Late = 0.28f, Closed = 0.2f, Reads = 0.3f, Swing = 0.1f;

    /// <summary>It comes to the weapon, so far before them, and meets it as the blow lands, which is so soon at the latest: nothing turns round in the air by itself.</summary>
    private const float SwungBy = 0.35f, AtWeapon = 0.8f;

    private const float High = 0.6f, Spins = 400, BackSeconds = 0.25f, Size = 1.7f, Larger = 0.3f, Breast = 0.8f, Lifted = 1.05f;

    /// <summary>So long he has it in his face.</summary>
    private const float Sticks = 1.2f;

    private enum Course { None, Held, Comes, Struck, GoesBack, Bounces }

    private Course course;
    private SceneObject? morsel;
    private ClosingRing? ring;
    private Vector3 from;
    private float begins, lands, struckAt, meetsAt, pressedAt;
    private int met;
    private bool isTooSoon, hasMissed, hasMetHim;

    public override IEnumerable<SceneObject> Watched => morsel.Alive() is { } one ? [one] : [];

    public override SceneObject? Beckons => course is Course.Held or Course.Comes ? ring?.Place : null;

    public override bool TakesBlows => course != Course.None;

    /// <summary>Between two throws there is no ring.</summary>
    public override bool Works => Guest.IsOpen || course != Course.None;

    public override bool? WantsBlow => course == Course.None ? null : course == Course.Comes && !isTooSoon && lands - Time.Seconds < Window - Swing;

    public override bool IsInVain(CharacterState hero) => course == Course.None && base.IsInVain(hero);

    public override bool IsAtHand => true;

    public override bool IsFelt => true;

    public override bool KeepsHisThings => true;

    public override (float Done, int All) Progress => (met, All);

    protected override string? Tip => Guest.IsOpen ? null : course == Course.Bounces ? "" : "TurnServes";

    protected override string? Cry => course != Course.Comes ? null : isTooSoon ? "CallTooSoon" : FightTouch.HeldFor > 1 ? "LetGoOfIt" : hasMissed && lands - Time.Seconds < Closed + Reads ? "CallNow" : null;

    protected override bool IsOnItsWayBack => course != Course.None;

    protected override bool HasMetHim => hasMetHim;

    private float Large => Size * (1 + Larger * met);

    /// <summary>Whoever hasn't sent it back has it come again.</summary>
    protected override bool HasHit(CharacterState hero) => true;

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        Guest.SetOutOfReach(true); // what takes his bar now is what he throws
        if (Between(Guest.Object.Position, hero.Object.Position) is < Nearest or > Furthest)
            Mind.LeapTo(FreeBeside(hero, Away), LeapsHigh);
        (course, isTooSoon, hasMetHim, pressedAt) = (Course.Held, false, false, FightTouch.SwungAt);
        begins = Time.Seconds + Holds;
        lands = begins + Flies - Faster * met + (hasMissed ? Slower : 0);
        morsel = Show(thing, InHand, Large);
        ring = ShowClosing(hero.Object.Position);
        FightSounds.Tell("rush", Guest);
    }

    protected override void Threaten(CharacterState hero)
    {
        Guest.Object.FaceTo(hero.Object.Position);
        if (Strikes(hero))
            hero.Object.FaceTo(Guest.Object.Position);
        switch (course)
        {
            case Course.Held:
                morsel!.Position = from = InHand;
                Close(hero);
                if (Time.Seconds < begins)
                    break;
                course = Course.Comes;
                Pose("attack", isQuick: true);
                break;
            case Course.Comes:
                var gone = Math.Min(1, (Time.Seconds - begins) / (lands - begins));
                (morsel!.Position, morsel.Angles) = (Maths.Arc(from, hero.Object.Position + Vector3.UnitY * Breast, High, gone), new Vector3(Spins * gone, 0, 0));
                Close(hero);
                Watch();
                if (course == Course.Comes && Time.Seconds > lands + Late)
                    Miss(hero);
                break;
            case Course.Struck:
                meetsAt = MathF.Min(meetsAt, Time.Seconds + hero.LandsWithin(SwungBy));
                var weapon = hero.Object.Position + Way(hero.Object.Position, Guest.Object.Position, IntoPicture) * AtWeapon + Vector3.UnitY * Breast;
                morsel!.Position = Vector3.Lerp(from, weapon, Math.Clamp((Time.Seconds - struckAt) / MathF.Max(Time.Delta, meetsAt - struckAt), 0, 1));
                if (Time.Seconds >= meetsAt)
                    SendBack(hero);
                break;
        }
    }

    /// <summary>The last of it in his face is his end; only whoever has missed too many strikes him down.</summary>
    protected override void GiveAll()
    {
        if (met == All && CharacterManager.Steered is { } hero)
            Mind.Lose(1, hero);
        else
            base.GiveAll();
    }

    public override void GoOnAfterDance()
    {
        pressedAt = FightTouch.SwungAt;
        base.GoOnAfterDance();
    }

    protected override void Settle()
    {
        course = Course.None;
        ring?.End();
        morsel.Alive()?.Destroy();
        Guest.SetOutOfReach(false);
    }

    /// <summary>Over his hat, where one sees it.</summary>
    private Vector3 InHand => Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Lifted);

    /// <summary>It goes along with whoever it is for; struck too soon it stays where it was, and one sees by how much.</summary>
    private void Close(CharacterState hero)
    {
        if (isTooSoon || ring?.Place is not { } spot)
            return;
        ring.GoTo(hero.Object.Position with { Y = spot.Position.Y });
        ring.Close((Time.Seconds - begins) / (lands - Closed - begins));
    }

    /// <summary>A blow or a skill counts when its key goes down, and each throw has only one.</summary>
    private void Watch()
    {
        if (FightTouch.SwungAt == pressedAt)
            return;
        pressedAt = FightTouch.SwungAt;
        var left = lands - Time.Seconds;
        if (isTooSoon || left > Window + Hasty)
            return;
        isTooSoon = left > Window;
        if (isTooSoon)
        {
            ring!.Stay();
            return;
        }

        (course, from, struckAt, meetsAt) = (Course.Struck, morsel!.Position, Time.Seconds, Time.Seconds + SwungBy);
    }

    private void Miss(CharacterState hero)
    {
        ring?.End();
        Rolling.Dust(hero.Object.Position);
        morsel!.Destroy();
        (course, hasMissed) = (Course.Bounces, true);
        Pose("laugh");
        ComeBackAt(hero, hero.maxHp * HeroTeamScene.Bite, thing, Large, _ => course = Course.None);
    }

    private void SendBack(CharacterState hero)
    {
        ring?.End();
        course = Course.GoesBack;
        Bang.SendBack(hero, morsel!.Position, 2);
        Tossed.Begin(morsel, () => Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Breast), Breast, BackSeconds, 1, () =>
        {
            course = Course.None;
            if (Guest.isDie || IsOver)
            {
                morsel.Destroy();
                return;
            }

            (hasMetHim, met) = (true, met + 1);
            Stuck.On(Guest, Bone.Head, morsel, Toasts.OnFace);
            morsel.Destroy(Sticks);
            Guest.SetOutOfReach(false);
            Mind.Break(Wreck.Splat);
            Cost(Guest.hpPercent - LeftByBlows);
        });
    }
}
