using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// She meets one who only knows straight on, too. Both come at whoever stands between them, and who steps aside has them run into each other. Neither gives way: they lie on their backs, and the other one gets up first.
internal sealed partial class LooksAhead
{
    /// <summary>Below this share of her health she meets her. They stand so far from the middle, and are there so soon.</summary>
    private const float MeetsBelow = 0.74f, Away = 2.5f, GatherSeconds = 0.9f;

    /// <summary>Somebody is wanted between them, for so long: so far beside their line, and as near to one of them as that, still counts. Whoever doesn't come, or strikes instead, has them come to them; and who has been run over so often needn't do it any more.</summary>
    private const float Beside = 2, FromHer = 0.7f, Reads = 0.4f, ReadsOrder = 1.2f, WaitsAtMost = 5, FromMiddle = 1.6f;
    private const int MostMisses = 3;

    /// <summary>She is in the picture before one reads of her.</summary>
    private const float ComesFrom = 1.5f;

    /// <summary>They run so long, are there as their lane comes down, and stop so far from each other; that costs her so much of all health, and so long neither gives way.</summary>
    private const float RunSeconds = 0.4f, Lands = 0.05f, Nose = 0.7f, Costs = 0.2f, Answers = 1.5f;

    /// <summary>What happens to those who don't give way: they are thrown back so far, and lie there for so long, whoever strikes them: the line in the corner promises it. The other one is up a little sooner.</summary>
    private const float ThrownBack = 1.5f, OnTheirBacks = 3, GetsUpFirst = 0.6f;

    private SceneObject? rival;
    private CharacterState? meant;
    private Vector3 rivalFrom, rivalTo, spot;
    private float nearSince;
    private int misses;
    private bool hasMet, isComing, isUp;

    /// <summary>Whoever stands there already isn't sent there.</summary>
    private bool IsAwaited => CharacterManager.Steered is { } hero && !IsBetween(hero.Object.Position);

    private bool IsRunning => does == Does.Charges && Gone > aims - RunSeconds;

    protected override string? Tip => does switch
    {
        Does.Gathers or Does.Falls or Does.SetsOff or Does.GoesRound => "", // first one sees it
        Does.Waits => IsAwaited ? "TurnBetweenLadies" : "",
        Does.Charges => "TurnStepAside",
        Does.LiesDown => "TurnNowYou",
        Does.SeesABack => "PushOne",
        _ => null,
    };

    public override float? OpenLeft => does == Does.LiesDown ? Math.Clamp(1 - Gone / OnTheirBacks, 0, 1) : null;

    private void SeeRival(CharacterState hero)
    {
        hasMet = true;
        var right = Maths.RightOf(IntoPicture);
        rival = Call(Middle + right * (Vector3.Dot(Guest.Object.Position - Middle, right) < 0 ? Away + ComesFrom : -Away - ComesFrom));
        Say("SeesAnotherLady", WordsSeconds);
        Gather(Maths.MoveTowards(Middle, hero.Object.Position, Math.Clamp(Between(Middle, hero.Object.Position) - FromMiddle, 0, FromMiddle))); // one sees both
    }

    /// <summary>To both sides of a place, as one sees it.</summary>
    private void Gather(Vector3 place)
    {
        var right = Maths.RightOf(IntoPicture);
        if (Vector3.Dot(Guest.Object.Position - rival!.Position, right) < 0)
            right = -right;
        (from, to) = (Guest.Object.Position, Ground(place + right * Away, 1, place));
        (rivalFrom, rivalTo) = (rival.Position, Ground(place - right * Away, 1, place));
        ring.Position = place + Vector3.UnitY * OverGround;
        nearSince = 0;
        Go(Does.Gathers);
    }

    private void Meet(CharacterState hero)
    {
        var here = hero.Object.Position;
        ring.Active = does is Does.Gathers or Does.Waits && IsAwaited;
        if (does != Does.LiesDown)
            StandBack();
        switch (does)
        {
            case Does.Gathers:
                Walk(Gone / GatherSeconds);
                FaceEachOther();
                if (Gone > GatherSeconds)
                    Go(Does.Waits);
                break;
            case Does.Waits:
                Walk(1);
                nearSince = !IsBetween(here) ? 0 : nearSince > 0 ? nearSince : Time.Seconds;
                if (isComing || nearSince > 0 && Time.Seconds > nearSince + Reads)
                    Aim(here);
                else if (Gone > WaitsAtMost || Gone > ReadsOrder && Strikes(hero))
                    ComeTo(here);
                break;
            case Does.Charges:
                if (IsRunning)
                    Walk((Gone - aims + RunSeconds) / RunSeconds);
                else
                    LineUp();
                if (Gone > aims + Lands)
                    RunInto(hero);
                break;
            case Does.LiesDown:
                if (Gone > OnTheirBacks - GetsUpFirst && !isUp)
                {
                    isUp = true;
                    Bang.GetUp(rival!, rivalTo);
                }

                if (Gone < OnTheirBacks)
                    return;
                Bang.GetUp(Guest.Object, to);
                Part();
                return;
        }

        if (does == Does.LiesDown)
            return;
        Mind.Roll(Ahead, Rocked);
        var runs = does == Does.Gathers || IsRunning;
        if (runs)
            Repeat(Guest.Object, "run");
        rival.Alive()?.GetComponent<ModelRenderer>()?.Play(runs ? "run" : "idle");
    }

    private void Walk(float gone)
    {
        Guest.Object.Position = Vector3.Lerp(from, to, Math.Min(1, gone));
        rival!.Position = Vector3.Lerp(rivalFrom, rivalTo, Math.Min(1, gone));
    }

    private void FaceEachOther() => Look(rival!.Position, Guest.Object.Position);

    private void Look(Vector3 she, Vector3 other)
    {
        yaw = yawBefore = Maths.Bearing(BattleUtil.Flat(she - Guest.Object.Position));
        Guest.Object.Angles = new Vector3(0, yaw, 0);
        rival!.Angles = new Vector3(0, Maths.Bearing(BattleUtil.Flat(other - rival.Position)), 0);
    }

    /// <summary>They line up with whoever stands there.</summary>
    private bool IsBetween(Vector3 here)
    {
        var off = BattleUtil.Flat(here - ring.Position);
        return MathF.Abs(Vector3.Dot(off, Ahead)) < Away - FromHer && MathF.Abs(Vector3.Dot(off, Maths.RightOf(Ahead))) < Beside;
    }

    private void ComeTo(Vector3 here)
    {
        isComing = true;
        Gather(Maths.MoveTowards(Middle, here, FromMiddle));
    }

    /// <summary>Both at whoever stands there, along one lane that leads from one to the other.</summary>
    private void Aim(Vector3 here)
    {
        (isComing, spot, meant) = (false, here, CharacterManager.Steered);
        var way = Vector3.Normalize(BattleUtil.Flat(rival!.Position - Guest.Object.Position));
        (from, to) = (Ground(here - way * Away, 1, here), here - way * Nose);
        (rivalFrom, rivalTo) = (Ground(here + way * Away, 1, here), here + way * Nose);
        Look(here, here);
        aims = AISkillHandler.GetNode(Act.marks[0].Blow)?.warn_time ?? 1;
        Say("StraightOn", WordsSeconds);
        FightSounds.Tell("gear-band", Guest);
        Go(Does.Charges);
        Mind.LayMarks(Act, from, Maths.Bearing(way));
    }

    /// <summary>A step aside, and whoever stands there is just between them.</summary>
    private void LineUp()
    {
        Guest.Object.Position = Maths.MoveTowards(Guest.Object.Position, from, Runs * Time.Delta);
        rival!.Position = Maths.MoveTowards(rival.Position, rivalFrom, Runs * Time.Delta);
        FaceEachOther();
    }

    private void RunInto(CharacterState hero)
    {
        const float stays = 0.45f; // who is further from where they stood is off the red
        if (hero != meant || Mind.HasStruck(hero) || // whoever takes over from somebody who has fallen there hasn't stepped aside
            Between(hero.Object.Position, spot) < stays)
        {
            BumpInto(hero);
            if (++misses < MostMisses)
                Gather(Middle);
            else
                Part();
            return;
        }

        FaceEachOther();
        (foundAt, pardons) = (Time.Seconds, 0);
        CostPlainly(Math.Min(Costs * CharacterState.Vigour, Math.Max(Least, Guest.hpPercent - Sliver)));
        FightSounds.Tell("shield-breaks", Guest);
        FightSounds.Say("big-one");
        Bang.At(spot, 4);
        foreach (var (lady, way) in ((SceneObject, Vector3)[])[(Guest.Object, -Ahead), (rival!, Ahead)])
        {
            Bang.Shed(lady);
            Bang.KnockOver(lady, lady.Position + way * ThrownBack);
        }

        Go(Does.LiesDown);
        Say("LadyStepAside", Answers);
        Mind.CallLater(() =>
        {
            if (does == Does.LiesDown && rival.Alive() is { } other)
                FightWords.Say(other, TI18N.GetLang("LadyNoCorners"), WordsSeconds);
        }, Answers);
        Mind.CallLater(() =>
        {
            if (!IsOver && rival != null)
                Say("LadyNeither", WordsSeconds);
        }, Answers + WordsSeconds);
    }
}
