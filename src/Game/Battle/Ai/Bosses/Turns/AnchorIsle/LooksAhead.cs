using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She looks straight ahead, and has never seen what hangs on her back. In front of her blows slide off; behind her each counts. After a few she has had a feeling: she turns about, and marches where she looks.
/// Whoever steps aside has her back before them again; whoever goes on in front of her is shown it by a friend, and then by herself. Then she meets one who is like her (LooksAhead.Meets.cs), and
/// goes straight on, round the world, until she sees a back for the first time (LooksAhead.Rounds.cs).
/// </summary>
internal sealed partial class LooksAhead(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    private const string Lady = "gw_023";

    /// <summary>What a blow on her back costs her, of all health; a skill counts twice.</summary>
    private const float Felt = 0.02f;

    /// <summary>Blows leave her so much: that is for her last way round, on which nothing else than the row is her end.</summary>
    private const float Sliver = 0.1f;

    /// <summary>From so near one reaches her, or with a bow; whoever strikes from a step or two further leaps at her, to so near: in front of her, too, and learns that it slides off. So far round one has to be.</summary>
    private const float Reach = 2.3f, Shoots = 5, LeapsFrom = 4.2f, AtHerBack = 1.5f, Deeper = 0.35f, Leaps = 8, BehindHer = 0.1f;

    /// <summary>She has a feeling after so many blows, or after so long: less each time.</summary>
    private const int Feeling = 4;
    private const float Stands = 6, LeastStands = 3.2f, Sooner = 0.4f, FirstStands = 4.5f;

    /// <summary>She turns so fast, marches so far for so long, and stays so near to the middle of her floor.</summary>
    private const float TurnSeconds = 0.35f, March = 4, MarchSeconds = 0.7f, Floor = 2.6f;

    /// <summary>Ladies who are like her are so high, as a share of her own height, and run so fast.</summary>
    private const float Height = 0.8f, Runs = 7;

    /// <summary>Whoever stands in the way of somebody is pushed so far aside. Who strikes her in front slips so many degrees round her, and is behind her after the second blow. A key that is only held for so long leads nobody to her, or round her.</summary>
    private const float Bumps = 0.7f, Shove = 1.1f, SlipsRound = 70, Held = 2.5f;

    /// <summary>Whoever strikes another lady stands so near.</summary>
    private const float BesideHer = 1.7f;

    private const float Rocks = 0.06f, RockSeconds = 0.3f;

    /// <summary>Who has struck her so often in front is shown where her back is.</summary>
    private const int Shown = 2;

    /// <summary>Nobody has struck her back for so long: from then on every other time it isn't the player's hero whom she has felt, and she turns her back to them.</summary>
    private const float Helps = 12;

    private const float WordsSeconds = 1.7f, PardonEvery = 1.6f, RingSize = 1.6f, Flank = 1.5f, RingFar = 1.2f, OverGround = 0.05f;

    private enum Does { Stands, Aims, Marches, Gathers, Waits, Charges, LiesDown, SetsOff, GoesRound, SeesABack, Falls }

    /// <summary>Whoever is called strikes her so soon, for so many blows.</summary>
    private const float CalledStrikes = 0.9f, CalledIsWorth = 4;

    private SceneObject ring = null!;
    private SceneObject? target;
    private Vector3 from, to;
    private float since, steppedAt, yaw, yawBefore, aims, foundAt, struckAt = float.MinValue, pardonAt = float.MinValue, bumpedAt = float.MinValue;
    private readonly Dictionary<string, int> said = [];
    private int struck, turns, pardons;
    private CharacterState? helper;

    /// <summary>A skill counts once one has seen it for so long, a blow at once.</summary>
    private const float SkillShows = 0.45f;

    /// <summary>A blow or a skill is on its way that hasn't reached her yet.</summary>
    private bool isSwinging, isSkill;
    private float reachesAt;
    private Does does;

    public override bool TakesBlows => true;

    public override bool TakesCalled => does is Does.Stands or Does.Aims or Does.Marches or Does.LiesDown;

    public override float LeftByBlows => Sliver / 2;

    public override float LeftInDance => LeftByBlows;

    public override bool LooksAway => true;

    public override float? HeroesPace => 1.1f;

    public override SceneObject? Beckons => does == Does.SeesABack ? NextInRow : ring.Active ? ring : null;

    /// <summary>Whoever strikes from too far away is shown her: from which side is up to them.</summary>
    public override SceneObject? ToStrike => does == Does.SeesABack ? NextInRow : IsThereToStrike && CharacterManager.Steered is { } hero && Between(hero.Object.Position, Guest.Object.Position) >= LeapsFrom ? Guest.Object : null;

    /// <summary>No words lie on what she sees for the first time.</summary>
    public override IEnumerable<SceneObject> Watched => does == Does.SeesABack ? [row.Where(static one => one.Ahead > 0).MinBy(static one => one.Ahead).Lady] : [];

    public override IEnumerable<SceneObject> Company => rival != null && !IsOnHerWay ? [rival] : [];

    /// <summary>All who are like her.</summary>
    private IEnumerable<SceneObject> Ladies => row.Select(static one => one.Lady).Concat(rival.Alive() is { } other ? [other] : []);

    private bool IsThereToStrike => does is not (Does.Falls or Does.GoesRound or Does.SeesABack);

    /// <summary>Who doesn't find her back is helped to it: she never fights as others do.</summary>
    protected override float LosesPatienceAfter => 600;

    protected override bool IsDone => does == Does.Falls && Gone > fallsFor;

    private float Gone => Time.Seconds - since;

    /// <summary>They have pressed a key or taken a step lately, and it is her back that they are after.</summary>
    private bool IsAtIt => does is Does.Stands or Does.Aims or Does.Marches or Does.LiesDown && Time.Seconds < Math.Max(steppedAt, InOwnTime(FightTouch.PressedAt)) + Held;

    /// <summary>Blows do nothing more: she is off at once, for the last time.</summary>
    private bool HasOnlySliver => Guest.hpPercent < Sliver + Felt;

    private bool IsLost => Time.Seconds > foundAt + Helps;

    private Vector3 Ahead => Maths.Towards(yaw);

    /// <summary>A blow on her back has her lean forward for a moment.</summary>
    private float Rocked => Rocks * Math.Max(0, 1 - (Time.Seconds - struckAt) / RockSeconds) + 0.0001f;

    public override void BeginDance()
    {
        foreach (var lady in Ladies)
            BellDeed.Show(HomeBell.Current!.Next, lady, BellDeed.SecondsOf(HomeBell.Current.Next), 1, isInEarnest: true);
    }

    public override void GoOnAfterDance()
    {
        foreach (var lady in Ladies)
            BellDeed.End(lady);
    }

    public override void Begin()
    {
        base.Begin();
        (Middle, foundAt) = (Mind.MiddleOfFloor, Time.Seconds);
        Mind.PutUp(Middle);
        yaw = yawBefore = CharacterManager.Steered is { } hero ? Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle)) : 0;
        ring = ShowRing(Middle, RingSize);
        HangTarget(OnBack);
        lane = Goal(Middle).AddComponent<EffectBossWarn>();
        Go(Does.Stands);
    }

    public override void Play()
    {
        if (does == Does.Falls)
        {
            Fall();
            return;
        }

        ShowHerBack();
        if (SteeringKeys.Way != Vector2.Zero)
            steppedAt = Time.Seconds;
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        BringFriends(hero);
        BringCalled(hero);
        Swing(hero);
        if (rival != null && !IsOnHerWay)
        {
            Meet(hero);
            return;
        }

        switch (does)
        {
            case Does.Stands when !hasMet && Guest.hpPercent < MeetsBelow:
                SeeRival(hero);
                return;
            case Does.Stands when struck >= Feeling || hasMet && HasOnlySliver || Gone > (turns == 0 ? FirstStands : Math.Max(LeastStands, Stands - turns * Sooner)):
                if (hasMet)
                    SetOff(hero);
                else
                    TurnAbout(hero);
                break;
            case Does.Aims when Gone > aims:
                (from, to) = (Guest.Object.Position, WhereTo());
                FightSounds.Tell("rush", Guest);
                Go(Does.Marches);
                break;
            case Does.Marches:
                Guest.Object.Position = Vector3.Lerp(from, to, Math.Min(1, Gone / MarchSeconds));
                BumpInto(hero);
                if (Gone > MarchSeconds)
                    Go(Does.Stands);
                break;
            case Does.SetsOff or Does.GoesRound or Does.SeesABack:
                GoRound(hero);
                break;
            case Does.LiesDown when Gone > (HasOnlySliver ? LiesAtLeast : OnTheirBacks):
                Bang.GetUp(Guest.Object, to);
                HangTarget(OnBack);
                Go(Does.Stands);
                break;
        }

        if (does != Does.LiesDown)
            Stand();
        LetRivalLeave();
        ring.Position = Guest.Object.Position - Ahead * RingFar + Vector3.UnitY * OverGround;
        ring.Active = does is Does.Stands or Does.Marches && !IsBehind(hero);
    }

    /// <summary>A blow or a skill is for her, from a step or two away, too; it arrives as one sees it.</summary>
    private void Swing(CharacterState hero)
    {
        var far = Between(hero.Object.Position, Guest.Object.Position);
        if (StrikesAnew(hero))
        {
            (isSwinging, isSkill) = (true, hero.mCurSkillStatus >= SkillStatus.skill1);
            reachesAt = Time.Seconds + (isSkill ? SkillShows : 0);
        }

        if (Strikes(hero) && IsThereToStrike && far < LeapsFrom && Company.All(lady => Between(lady.Position, hero.Object.Position) > far))
            hero.Object.FaceTo(Guest.Object.Position); // whichever way they ran, it is her that they strike
        isSwinging &= isSkill || Strikes(hero);
        if (isSwinging && Time.Seconds >= reachesAt && (does != Does.SeesABack || Gone > SeesIt))
        {
            if (does == Does.SeesABack)
            {
                isSwinging = false;
                PushOne(hero);
            }
            else if (far < (hero.IsShooter ? Shoots : Reach) && !IsUnder(Guest.Object))
            {
                isSwinging = false;
                Strike(hero);
            }
            else if (Company.FirstOrDefault(lady => Between(lady.Position, hero.Object.Position) < BesideHer) is { } other)
            {
                isSwinging = false;
                StrikeOther(hero, other);
            }
        }

        if (Strikes(hero) && IsAtIt && !hero.IsShooter && far is > 0.01f and < LeapsFrom)
        {
            var way = BattleUtil.Flat(Guest.Object.Position - hero.Object.Position) / far;
            hero.Object.FaceTo(Guest.Object.Position);
            hero.pm!.Glide(way * Math.Clamp(far - BesideHerAlong(way), -Leaps * Time.Delta, Leaps * Time.Delta));
        }
    }

    /// <summary>Who strikes her is seen beside her, and not in her: before and behind her, as one looks, that takes more room.</summary>
    private static float BesideHerAlong(Vector3 way) => AtHerBack + Deeper * MathF.Abs(Vector3.Dot(way, IntoPicture));

    public override void End()
    {
        ring.Destroy();
        target.Alive()?.Destroy();
        lane.Object.Destroy();
        rival.Alive()?.Destroy();
        find.Alive()?.Destroy();
        row.ForEach(one => one.Lady.Destroy(IsDone ? Stay : 0));
        ComeBack();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        base.End();
    }

    private void Go(Does next) => (does, since, struck) = (next, Time.Seconds, 0);

    /// <summary>Who lies there has no front.</summary>
    private bool IsBehind(CharacterState hero)
    {
        if (does == Does.LiesDown)
            return true;
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        return way.Length() > 0.01f && Vector3.Dot(Vector3.Normalize(way), Guest.Object.Forward) < BehindHer;
    }

    public override bool CountsFor(CharacterState hero) => IsBehind(hero);

    /// <summary>Whoever strikes beside her means her, whichever way they ran.</summary>
    public override Vector3? BlowsAt(CharacterState hero) => does == Does.SeesABack ? NearestInRow(hero).Position : IsThereToStrike && Between(hero.Object.Position, Guest.Object.Position) < LeapsFrom ? Guest.Object.Position : null;

    public override bool IsInVain(CharacterState hero) => does != Does.SeesABack && !IsBehind(hero);

    private void Strike(CharacterState hero)
    {
        hero.Object.FaceTo(Guest.Object.Position);
        if (!IsBehind(hero))
        {
            var off = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
            var round = Vector3.Dot(off, Maths.RightOf(Guest.Object.Forward)) < 0 ? -SlipsRound : SlipsRound;
            var there = Guest.Object.Position + Vector3.Transform(off, Maths.Turn(round, Vector3.UnitY));
            if (!hero.IsShooter && IsAtIt && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
                HopTo(hero, Ground(there, 1, hero.Object.Position));
            Guest.Ring(hero);
            if (isSkill)
                FightTouch.OfferAgain(); // nobody pays for finding out
            if (Time.Seconds < pardonAt + PardonEvery)
                return;
            pardonAt = Time.Seconds;
            pardons++;
            SayNext("PardonMe", PardonEvery);
            return;
        }

        pardons = 0;
        StrikeHerBack(hero, isSkill ? 2 : 1);
    }

    private void StrikeHerBack(CharacterState hero, float worth)
    {
        Cost(Math.Min(Felt * worth, Math.Max(Least, Guest.hpPercent - Sliver)), worth > 1 ? HUDType.Crit : HUDType.DamagePlayer);
        struck++;
        struckAt = foundAt = Time.Seconds;
        Guest.AsItLands(hero, () =>
        {
            if (target != null)
                Rolling.Dust(target.Position);
            FightSounds.Tell("critical", hero);
        });
        if (struck == 1 && does == Does.Stands)
            SayNext("WhoIsThere", WordsSeconds);
    }

    /// <summary>She sends them on to whom they mean.</summary>
    private void StrikeOther(CharacterState hero, SceneObject other)
    {
        hero.Object.FaceTo(other.Position);
        Rolling.Dust(other.Position);
        FightSounds.Tell("bump", Guest);
        if (Time.Seconds < pardonAt + PardonEvery)
            return;
        pardonAt = Time.Seconds;
        FightWords.Say(other, TI18N.GetLang("LadyNotMyBack"), WordsSeconds);
    }

    /// <summary>She has several ways to say it, and none twice before she has used them all.</summary>
    private void SayNext(string key, float seconds)
    {
        var (words, next) = (TI18N.GetLang(key).Split('|'), said.GetValueOrDefault(key));
        said[key] = next + 1;
        Mind.Speak(words[next % words.Length], seconds);
    }

    /// <summary>They come along behind her, one on each side of the player's hero, and strike with them.</summary>
    private void BringFriends(CharacterState hero)
    {
        if (!TakesCalled)
            return; // they look on
        var side = Flank;
        foreach (var friend in Friends.Where(friend => friend != helper))
        {
            if (does == Does.Stands)
                Await(friend, Guest.Object.Position - Ahead * AtHerBack + Maths.RightOf(Ahead) * side, "attack1");
            else
                Rest(friend, false);
            side = -side;
        }
    }

    /// <summary>They drop in behind her, wherever their caller stands.</summary>
    private void BringCalled(CharacterState hero)
    {
        if (!HasDroppedIn(hero, Guest.Object.Position - Ahead * AtHerBack))
            return;
        Mind.CallLater(() =>
        {
            if (!IsOver && TakesCalled)
                StrikeHerBack(hero, CalledIsWorth);
        }, CalledStrikes);
    }

    /// <summary>Somebody knocks there.</summary>
    private void ShowHerBack()
    {
        if (pardons < Shown && !IsLost || does is not (Does.Stands or Does.Aims or Does.Marches))
        {
            helper = null;
            return;
        }

        var place = Guest.Object.Position - Ahead * RingFar;
        if (helper == null && Friends.MinBy(friend => Between(friend.Object.Position, place)) is { } friend)
        {
            helper = friend;
            FightWords.Say(friend.Object, TI18N.GetLang("KnockBehindHer"), 2 * WordsSeconds);
        }

        if (helper != null)
            Await(helper, place, "attack1");
    }

    /// <summary>Where she felt something she looks now, and that is where she marches.</summary>
    private void TurnAbout(CharacterState hero)
    {
        turns++;
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        (yawBefore, yaw) = (yaw, Maths.Bearing(IsLost && turns % 2 == 0 ? -way : way));
        aims = AISkillHandler.GetNode(Act.marks[0].Blow)?.warn_time ?? 1;
        SayNext("AboutTurn", WordsSeconds);
        FightSounds.Tell("gear-band", Guest);
        Go(Does.Aims);
        Mind.LayMarks(Act, Guest.Object.Position, yaw);
    }

    /// <summary>One like her.</summary>
    private SceneObject Call(Vector3 place)
    {
        var one = Show(Lady, place);
        one.LocalScale = new Vector3(ThirdCamera.HeightOf(Guest.Object) * Height / one.GetComponent<ModelRenderer>()!.Model!.Plain.High.Y);
        return one;
    }

    /// <summary>Straight on, to the rim of her floor.</summary>
    private Vector3 WhereTo()
    {
        var far = March;
        while (far > 0 && Between(Guest.Object.Position + Ahead * far, Middle) > Math.Max(Floor, Between(Guest.Object.Position, Middle)))
            far -= 0.2f;
        return Ground(Guest.Object.Position + Ahead * Math.Max(0, far), 1, Guest.Object.Position);
    }

    private void Stand()
    {
        var turned = does == Does.Aims ? Math.Min(1, Gone / TurnSeconds) : 1;
        Guest.Object.Angles = new Vector3(0, yawBefore + MathF.IEEERemainder(yaw - yawBefore, 360) * turned, 0);
        Mind.Roll(Ahead, Rocked);
        if (does is Does.Marches or Does.GoesRound)
            Repeat(Guest.Object, "run");
    }

    private void BumpInto(CharacterState hero)
    {
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        if (way.Length() > Bumps)
            return;
        var right = Maths.RightOf(Ahead);
        hero.pm!.FastMove(right * (Vector3.Dot(way, right) < 0 ? -Shove : Shove), false);
        if (Time.Seconds < bumpedAt + MarchSeconds)
            return;
        bumpedAt = Time.Seconds;
        FightSounds.Tell("bowled", hero);
        SayNext("ParadeBump", WordsSeconds);
    }
}
