using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The lamp throws a patch of light on the ground, and he sits on it: his. A blow from his side sends it to the other one, and he flies after it, straight on, into the lamp, and tumbles over it to where the light is now.
/// So it goes from left to right and back, and never behind the buttons. Whoever strikes from the other side pushes it away from them, and it springs back, and he with it. He defends it: what he shakes from his wings comes down on whoever plays.
/// Whom nobody sees coming to his side is shown it by a friend.
/// </summary>
internal sealed class ChasesLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Bangs = 2;

    /// <summary>How far from the lamp the light falls, and how high the lamp is.</summary>
    private const float Far = 2.6f, High = 1.9f;

    /// <summary>It lies so many degrees beside the way into the picture, on one side of the lamp or the other, where neither buttons nor whoever looks after the lamp are. Whoever stands so far on that side of its middle strikes from his side.</summary>
    private const float Aside = 85, HisSide = 0.35f;

    /// <summary>It gets there so fast; a blow from the other side turns it by so many degrees, and it is back so soon.</summary>
    private const float SwingSeconds = 0.22f, Pushed = 40, SpringsBack = 0.5f;

    /// <summary>First he asks whether it is taken. He needs a moment to see where it is, flies so long and so high, and sits there for a moment before he can be called away again.</summary>
    private const float AsksFirst = 1.2f, Sees = 0.25f, FlightSeconds = 0.5f, FliesHigh = 1.5f, Sits = 0.35f;

    /// <summary>It stops him so far from its middle and so high up, on the side on which one sees him. There he sticks to the glass for a moment, and slides down all of it, which rocks so far, in turns; then he tumbles on, and lies there for a while. The last time he falls back, so many degrees beside whoever has struck.</summary>
    private const float Glass = 0.9f, GlassHigh = 0.6f, Holds = 0.3f, SticksFor = 0.95f, Rocks = 0.035f, BackSeconds = 0.65f, BackHigh = 1.2f, BesideThem = 32, Lies = 1.5f;

    /// <summary>What one has to see is the lamp, and him on its glass: that reaches so far from its middle.</summary>
    private const float SeesAround = 1.3f;

    /// <summary>From so near one reaches the lamp, or with a bow; there is room for whoever strikes it so far from its middle, and nobody walks into it.</summary>
    private const float Reach = 2.5f, Shoots = 7, Stands = 1.6f, Thick = 1;

    /// <summary>Whoever strikes from a step or two further is carried up to it so fast.</summary>
    private const float Leaps = 1.5f, Comes = 9;

    /// <summary>What a bang costs him, of all health. Nobody waits for it longer than this: then a friend goes there and strikes, and that earns nothing.</summary>
    private const float Costs = 0.135f, Patience = 13, Walks = 5, AtPlace = 0.9f;

    /// <summary>After the last one he is good for nothing for so long, and the player's own blows bring him down to this share of his health.</summary>
    private const float Dazed = 4, LeftByThem = 0.4f;

    /// <summary>What he shakes off his wings comes so soon, and so often.</summary>
    private const float FirstDust = 3.7f, DustEvery = 4.5f;

    /// <summary>Whoever strikes from another side has his dust come down on them at once, and that is a slip: one in so many seconds.</summary>
    private const float Learns = 4;

    /// <summary>The soles show how far his side reaches.</summary>
    private const float RingSize = 2.5f;

    /// <summary>Most of the lamp's light is in there: around it is dusk.</summary>
    private const float Dusk = 0.12f;

    private const float PatchSize = 1.3f, OverGround = 0.05f, WordsSeconds = 1.7f;

    /// <summary>What he says: as he gets there, if it doesn't go away, and after the first and the second bang.</summary>
    private readonly string[] words = TI18N.GetLang("ChasesLightWords").Split('|');
    private SceneObject beam = null!, patch = null!, goal = null!, top = null!;
    private CharacterState? lamp;
    private Vector3 from, to;
    private float wrongAt = float.MinValue, turn, turnsFrom, strikesAt, pushedAt = float.MinValue, pushedBy, fliesAt, nextDust = FirstDust, bangedAt = float.MinValue, satSince, lastBang;
    private int bangs;
    private bool isFlying, isInHisWay, isHelped;
    private CharacterState? helper;

    protected override float Waits => Bangs * (Patience + Walks + 3);

    protected override bool IsDone => bangs == Bangs && Time.Seconds > bangedAt + SticksFor + BackSeconds;

    public override bool IsAnswered => IsDone && !isHelped;

    public override bool IsWonAtLast => true;

    public override (float Done, int All) Progress => (bangs, Bangs);

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override bool ShowsFace => IsSitting;

    /// <summary>On the glass and in his light he is, not beside it.</summary>
    public override bool Carries(SceneObject who) => who == Guest.Object && (IsSitting || Time.Seconds < bangedAt + SticksFor);

    /// <summary>Wherever the hero stands, one sees him fly into it.</summary>
    public override (Vector3, float)? Circles => IsAsking ? null : (Middle, SeesAround);

    /// <summary>From wherever one stands one sees him sit there, and where his flight ends: at the glass, or beyond it.</summary>
    public override Vector3? ReachesTo => IsSitting ? At(turn) : Time.Seconds < fliesAt && !isInHisWay ? Guest.Object.Position : isFlying || Time.Seconds > bangedAt + SticksFor ? to : from;

    /// <summary>The lamp is what one strikes: it stays in the picture, up to its light. Before that one sees who asks for it.</summary>
    public override IEnumerable<SceneObject> Company => IsAsking ? [] : [top];

    /// <summary>To his side of the lamp, until one is there.</summary>
    public override SceneObject? Beckons => IsSitting && CharacterManager.Steered is { } hero && !IsOnHisSide(hero) ? goal.Alive() : null;

    /// <summary>The straight way: from which side is up to them.</summary>
    public override SceneObject? ToStrike => CharacterManager.Steered is { } hero && !Reaches(hero) ? top : null;

    /// <summary>It is the lamp that they strike, whoever sits beside it.</summary>
    public override Vector3? BlowsAt(CharacterState hero) => !IsDown && Reaches(hero) ? Middle : null;

    private bool IsOnHisSide(CharacterState hero) => Reaches(hero) && Vector3.Dot(hero.Object.Position - Middle, Maths.RightOf(IntoPicture)) * MathF.Sign(Vector3.Dot(At(turn) - Middle, Maths.RightOf(IntoPicture))) > HisSide;

    private bool IsSitting => !isFlying && !IsDown;

    private bool IsAsking => Since < AsksFirst;

    public override bool Works => IsSitting;

    /// <summary>He lies on his back, or is on his way there.</summary>
    private bool IsDown => Time.Seconds < bangedAt + IsDownFor;

    private const float IsDownFor = SticksFor + BackSeconds + Lies;

    /// <summary>Whoever is dazed can be struck, and one runs to where he has come down.</summary>
    public override float? OpenLeft => IsDown && Time.Seconds - bangedAt - SticksFor - BackSeconds is > 0 and var since ? 1 - since / Lies : null;

    public override bool GivesSkillsBack => !IsDown;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        goal = ShowRing(Middle, RingSize);
        top = Goal(Middle + Vector3.UnitY * High);
        lamp = LampAt(Middle);
        turn = turnsFrom = Other(CharacterManager.Steered is { } hero ? BearingOf(hero) : 0);
        beam = LampBeam.Show(Guest.Object.Parent!, Middle);
        patch = Show("light_patch", At(turn), PatchSize);
        LampBeam.Light(new SceneObject("Light", patch) { LocalPosition = Vector3.UnitY });
        lastBang = Time.Seconds;
        FlyTo(Guest.Object.Position, false);
        fliesAt += AsksFirst;
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        hero.pm!.GoRound(Middle, Thick);
        if (!IsDown && Strikes(hero) && Between(hero.Object.Position, Middle) is var far && (Reaches(hero) || far < Reach + Leaps))
        {
            hero.Object.FaceTo(Middle); // it is the lamp that they strike
            if (!Reaches(hero))
                hero.pm!.Glide(BattleUtil.Flat(Middle - hero.Object.Position) / far * (Comes * Time.Delta));
        }

        if (IsSitting && Time.Seconds > satSince + Sits)
        {
            if (StrikesAnew(hero) && Reaches(hero))
            {
                isHelped = false;
                Strike(IsOnHisSide(hero));
            }
            else if (Time.Seconds > lastBang + Patience)
            {
                Help();
            }
            else if (Since > nextDust && !IsOnHisSide(hero) && EffectBossWarn.MayAim)
            {
                nextDust = Since + DustEvery;
                Mind.LayMarks(Act);
            }
        }
        else
        {
            StrikesAnew(hero); // who began a blow before he sat there hasn't called him away from it
        }

        var shown = turnsFrom + MathF.IEEERemainder(turn - turnsFrom, 360) * Maths.Smooth((Time.Seconds - strikesAt) / SwingSeconds)
            + pushedBy * MathF.Sin(MathF.PI * Math.Clamp((Time.Seconds - pushedAt) / SpringsBack, 0, 1));
        Guest.SetOutOfReach(!IsDown);
        if (isFlying)
            Fly();
        else if (IsDown)
            FallBack();
        else
            Sit(shown);
        beam.Angles = new Vector3(0, shown, 0);
        patch.Position = At(shown);
        ThirdCamera.LetNightFall(Dusk, shown + 180);
        goal.Position = At(turn, Stands);
        goal.Active = IsSitting;
    }

    public override void End()
    {
        base.End();
        Rock(0);
        Dismiss();
        beam.Destroy();
        patch.Destroy();
        goal.Destroy();
        top.Destroy();
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, 2, Middle));
        if (IsDone)
            Mind.LieLow("kicks", Dazed, Vector3.UnitZ, 0.5f, sharesUp: true, LeftByThem);
    }

    /// <summary>What everybody looks after there.</summary>
    internal static CharacterState? LampAt(Vector3 place) => SceneBaseManager.instance.Alive()?.friendly.Find(unit => unit.state == Modestatus.Tower && Between(unit.Object.Position, place) < 1);

    private static float Apart(float one, float other) => MathF.Abs(MathF.IEEERemainder(one - other, 360));

    /// <summary>The side of the lamp that is further from there.</summary>
    private static float Other(float degrees)
    {
        var into = Maths.Bearing(IntoPicture);
        return Apart(into + Aside, degrees) > Apart(into - Aside, degrees) ? into + Aside : into - Aside;
    }

    private float BearingOf(CharacterState hero) => Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle));

    private bool Reaches(CharacterState hero) => Between(hero.Object.Position, Middle) < (hero.IsShooter ? Shoots : Reach);

    private Vector3 At(float degrees, float far = Far) => Middle + Maths.Towards(degrees, far) + Vector3.UnitY * OverGround;

    /// <summary>The light goes to the other side, and he will follow, if that was from his.</summary>
    private void Strike(bool isFromHisSide)
    {
        Rolling.Dust(Middle + Vector3.UnitY * High / 2);
        FightSounds.Tell("flare-up", Guest);
        satSince = Time.Seconds;
        if (isFromHisSide)
        {
            (turnsFrom, turn, strikesAt) = (turn, Other(turn), Time.Seconds);
            Mind.Fizzle(); // he has something else to do than to shake himself
            FlyTo(Guest.Object.Position, true);
            return;
        }

        (pushedAt, pushedBy) = (Time.Seconds, Pushed * MathF.Sign(MathF.IEEERemainder(turn - BearingOf(CharacterManager.Steered!), 360)));
        Mind.Speak(words[1], WordsSeconds);
        if (Since < wrongAt + Learns)
            return;
        (wrongAt, nextDust) = (Since, Since); // he shakes himself with pleasure
        Mind.Judge(false);
    }

    /// <summary>Nobody has found out: somebody goes to his side, where one sees it, and strikes.</summary>
    private void Help()
    {
        var place = At(turn, Stands);
        if (helper == null)
            helper = Friends.MinBy(friend => Between(friend.Object.Position, place));
        if (helper.Alive() is { isDie: false } friend && Time.Seconds < lastBang + Patience + Walks)
        {
            Await(friend, place);
            if (Between(friend.Object.Position, place) > AtPlace)
                return;
            friend.Object.FaceTo(Middle);
            friend.GetComponent<ModelRenderer>().Alive()?.Act("attack1");
            FightWords.Say(friend.Object, TI18N.GetLang("LampFromHere"), 2 * WordsSeconds);
        }

        isHelped = true;
        Dismiss();
        Strike(true);
    }

    private void Dismiss()
    {
        if (helper.Alive() is { } friend)
            Rest(friend, false);
        helper = null;
    }

    private void FlyTo(Vector3 begins, bool isLampBetween)
    {
        (isFlying, isInHisWay, fliesAt, from) = (true, isLampBetween, Time.Seconds + Sees, begins);
        to = isLampBetween ? Middle + Vector3.Normalize(Vector3.Normalize(BattleUtil.Flat(begins - Middle)) / 3 - IntoPicture) * Glass + Vector3.UnitY * GlassHigh : At(turn);
        Mind.PutUp(begins);
    }

    private void Fly()
    {
        var gone = Math.Clamp((Time.Seconds - fliesAt) / Boss_AI.SecondsFor(from, to, FlightSeconds), 0, 1);
        Guest.Object.Position = Maths.Arc(from, to, FliesHigh, gone);
        Guest.Object.FaceTo(At(turn));
        if (gone < 1)
            return;
        isFlying = false;
        satSince = Time.Seconds;
        if (isInHisWay)
        {
            Bump();
            return;
        }

        Rolling.Dust(to);
        FightSounds.Tell("bump", Guest);
        if (bangs == 0)
            Mind.Speak(words[0], WordsSeconds);
    }

    private void Bump()
    {
        bangs++;
        (bangedAt, lastBang) = (Time.Seconds, Time.Seconds);
        (from, to) = (Guest.Object.Position - Vector3.UnitY * GlassHigh, At(bangs < Bangs ? turn : Other(turn) + BesideThem));
        CostPlainly(isHelped ? Costs / 2 : Costs);
        FightSounds.Tell("bells", Guest);
        FightSounds.Tell("blocked", Guest);
        Rolling.Startle(Guest);
        Bang.At((Middle + Guest.Object.Position + Vector3.UnitY * (GlassHigh + ThirdCamera.HeightOf(Guest.Object) / 2)) / 2, bangs + 1); // between him and the lamp
        Mind.Break(Wreck.Splat, SticksFor);
        Mind.Speak(words[bangs + 1], WordsSeconds);
        if (bangs == Bangs)
            DeedLine.End(this, !isHelped);
    }

    /// <summary>Down the glass, and on to where the light has gone.</summary>
    private void FallBack()
    {
        var since = Time.Seconds - bangedAt;
        Rock(Math.Max(0, 1 - since) * MathF.Sin(since * 30));
        if (since < SticksFor)
        {
            var slid = Math.Max(0, (since - Holds) / (SticksFor - Holds));
            Guest.Object.Position = from + Vector3.UnitY * (GlassHigh * (1 - slid * slid));
            return;
        }

        if (since - Time.Delta < SticksFor)
            Rolling.Dust(from);
        var gone = Math.Min(1, (since - SticksFor) / BackSeconds);
        Guest.Object.Position = Maths.Arc(from, to, BackHigh, gone);
        FaceUs();
        Mind.Roll(IntoPicture, 0.2f + gone);
        if (since + Time.Delta * 2 < SticksFor + BackSeconds + Lies)
            return;
        Mind.Roll(Vector3.UnitZ, 0);
        bangedAt = float.MinValue;
        satSince = float.MinValue; // he has been there for long enough
    }

    private void Rock(float share)
    {
        lamp.Alive()?.Lean(BattleUtil.Flat(Middle - from), Rocks * share);
    }

    private void Sit(float shown)
    {
        Guest.Object.Position = At(shown);
        FaceUs();
    }
}
