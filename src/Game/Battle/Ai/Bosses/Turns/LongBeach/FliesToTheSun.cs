using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// It rains wherever he goes, since a cloud of his own goes with him, and he has had enough. Whoever hangs on to his handle flies along, and steers him to where the sun comes through. It
/// moves on twice; then it stays, and he learns what else an umbrella is good for. That is his end: nobody strikes him for it. Nobody else takes him there: whoever gets no nearer has his cloud
/// catch up, and it hails on them, harder each time, until they fall off. Only for who has fallen twice does the sun come to meet them.
/// </summary>
internal sealed class FliesToTheSun(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where the sun comes through, one after the other, as one sees it: to the hero's side first.</summary>
    private static readonly (float Far, float Right)[] Suns = [(0.4f, 1.9f), (0.2f, -1.9f), (-0.6f, 0.7f)];

    /// <summary>He floats off, so high and so fast, until somebody is so near who has gone so far for it; not beyond so far from the middle.</summary>
    private const float High = 0.7f, Rises = 2, Floats = 0.7f, Near = 1.2f, Goes = 0.3f, Rim = 1.8f;

    /// <summary>First he says that he leaves, and does: for so long he is out of reach, and so many times as fast.</summary>
    private const float Leaves = 1.2f, InAHurry = 2;

    /// <summary>Whoever has just pressed for it has it from further off.</summary>
    private const float Grabs = 2, JustNow = 0.4f;

    /// <summary>Whom a stone has struck off him has been thrown aside for so long; then it takes a step of their own again.</summary>
    private const float Drops = 0.8f;

    /// <summary>Whoever holds on is lifted so high, has the handle there, as a share of their height, and so far from its end, flies as fast as this, and swings.</summary>
    private const float Lifts = 0.6f, Handle = 0.85f, Grips = 0.2f, Flies = 0.95f, Swings = 0.012f, SwingPace = 3.4f, Bobs = 0.08f;

    /// <summary>So near he is in the sun, and so long he has it; at last it is so much larger.</summary>
    private const float InSun = 1.5f, WarmSeconds = 0.8f, Large = 1.7f, Spins = 30, Thin = 0.3f;

    /// <summary>It has pity on whom the hail has struck off him twice: from then on it comes to meet them, so much faster each time.</summary>
    private const float Pities = 0.4f;

    /// <summary>His cloud comes after him, so far behind, so high over his foot, and so fast.</summary>
    private const float CloudBehind = 1.15f, CloudOver = 0.4f, CloudHigh = -0.35f, CloudPace = 2.4f, Drips = 0.1f;

    private const float RingSize = 2.2f, OverGround = 0.06f, WordsSeconds = 2;

    /// <summary>So long one sees him have it, and he still lies there when they talk about it.</summary>
    private const float Basks = 1.5f, UntilTalked = 40;
    private const string Hangs = "hangs";

    /// <summary>Whoever hasn't taken a step for so long, or as they fly come so much nearer to the sun than they were, has a stone come down on them; it costs so much, and each more than the last.</summary>
    private const float Idles = 2.5f, Nears = 0.5f, StoneCosts = 0.1f, Dearer = 0.05f, StoneSize = 1.6f;

    private static readonly Vector3 Warmth = new(1, 0.8f, 0.3f);

    private readonly string[] words = TI18N.GetLang("SunWords").Split('|');
    private SceneObject sun = null!, shaft = null!, cloud = null!, ring = null!;
    private CharacterState? held;
    private float high, warm, side, basksFrom, hailedAt, nearedAt, left, droppedAt = float.MinValue;
    private Vector3 stood;
    private int seen, stones, falls;

    public override SceneObject? Beckons => basksFrom > 0 ? null : held == null ? ring : sun;

    public override bool IsUp => true;

    public override bool IsFelt => true;

    public override bool Carries(SceneObject who) => held != null && (who == Guest.Object || who == held.Object);

    /// <summary>Whoever hangs there looks at the player, wherever they fly.</summary>
    public override Vector3? PulledBy(SceneObject who) => held != null && who == held.Object ? ThirdCamera.instance.Alive()?.Object.Position : null;

    public override float? HeroesPace => held != null ? Flies : null;

    protected override string? Tip => held == null ? "TurnTakesHisHandle" : "TurnFliesToTheSun";

    public override bool Works => Since > Leaves;

    public override (float Done, int All) Progress => (seen, Suns.Length);

    protected override float Waits => float.MaxValue;

    protected override float Glance => 8.5f;

    /// <summary>It hails on him, too.</summary>
    internal override bool IsHisRed => false;

    internal override bool IsHisEnd => basksFrom > 0;

    protected override bool IsDone => basksFrom > 0 && Since > basksFrom + Basks;

    /// <summary>Up he goes.</summary>
    public override string[] Along => ["sky", "wave", "hurray", "sky"];

    public override void Begin()
    {
        base.Begin();
        nearedAt = hailedAt = Time.Seconds;
        stood = CharacterManager.Steered?.Object.Position ?? default;
        Middle = Mind.MiddleOfFloor;
        side = Vector3.Dot(HerosSide, Maths.RightOf(IntoPicture)) < 0 ? -1 : 1;
        Mind.PutUp(Guest.Object.Position);
        (sun, shaft) = (Show("sun_patch", NextSun), Show("sun_shaft", NextSun));
        var light = shaft.GetComponent<ModelRenderer>()!;
        (light.Presence, light.CastsShadow) = (Thin, false);
        cloud = Show("own_cloud", Guest.Object.Position - Maths.RightOf(IntoPicture) * (side * CloudBehind));
        ring = ShowRing(Guest.Object.Position, RingSize);
    }

    public override void Play()
    {
        sun.Angles = new Vector3(0, Since * Spins, 0);
        if (basksFrom > 0)
            return;
        Chase();
        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            LetGo();
            return;
        }

        if (held == null)
            nearedAt = Math.Max(nearedAt, InOwnTime(CharacterManager.SteppedAt));
        else if (Between(hero.Object.Position, sun.Position) is var far && far < left - Nears)
            (left, nearedAt) = (far, Time.Seconds);
        if (Time.Seconds > Math.Max(hailedAt, nearedAt) + Idles)
        {
            hailedAt = Time.Seconds;
            ComeBackAt(hero, (StoneCosts + Dearer * stones++) * hero.maxHp, "hailstone", StoneSize, LetGoIf);
        }

        if (held != null)
        {
            Fly(hero);
            return;
        }

        if (Time.Seconds < droppedAt + Drops)
            stood = hero.Object.Position;
        high = Maths.MoveTowards(high, High, Rises * Time.Delta);
        var here = Guest.Object.Position with { Y = Middle.Y };
        Place(Maths.MoveTowards(here, Ground(Middle - Maths.RightOf(IntoPicture) * (side * Rim), 1, Middle) with { Y = Middle.Y }, Floats * (Works ? 1 : InAHurry) * Time.Delta));
        ring.Position = Guest.Object.Position with { Y = Middle.Y + OverGround };
        var reach = hero.pm is { } motion && InOwnTime(motion.BlowAt) > Time.Seconds - JustNow ? Grabs : Near;
        if (Works && Between(hero.Object.Position, stood) > Goes && FromHim(ring.Position, hero.Object.Position) < reach)
            Hold(hero); // nobody hangs there who hasn't gone for it
    }

    public override void End()
    {
        base.End();
        LetGo();
        ring.Destroy();
        sun.Destroy(basksFrom > 0 ? UntilTalked : 0);
        shaft.Destroy();
        if (basksFrom > 0)
        {
            if (CharacterManager.Steered is { } hero)
                Mind.GoContent(hero);
            return;
        }

        ScatterCloud();
        Land();
        Mind.Speak(words[^1], WordsSeconds);
        Mind.Gloat(WordsSeconds);
    }

    private void Land() => Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, Near, Middle));

    private void ScatterCloud()
    {
        Rolling.Dust(cloud.Position);
        cloud.Destroy();
    }

    /// <summary>It stays where he is, and it is bright for everybody.</summary>
    private void Bask()
    {
        basksFrom = Since;
        CostPlainly(Guest.hpPercent);
        LetGo();
        ring.Active = false;
        ScatterCloud();
        Land();
        sun.Position = Guest.Object.Position + Vector3.UnitY * OverGround;
        sun.LocalScale = new Vector3(Large);
        Mind.Speak(words[Suns.Length], Basks);
        Pose("basks");
        FightSounds.Tell("open", Guest);
        Guest.GetComponent<ModelRenderer>().Alive()?.Peace = 1;
    }

    private Vector3 NextSun
    {
        get
        {
            var (far, right) = Suns[Math.Min(seen, Suns.Length - 1)];
            return Beyond(far, right * side) + Vector3.UnitY * OverGround;
        }
    }

    private void Place(Vector3 foot)
    {
        Guest.Object.Position = foot + Vector3.UnitY * (high + Bobs * MathF.Sin(Since * SwingPace));
        FaceUs();
    }

    private void Chase()
    {
        var (here, height) = (Guest.Object.Position, Guest.Object.Position.Y + CloudHigh + Drips * (Since * 8 % 1));
        var off = BattleUtil.Flat(cloud.Position - here);
        off += IntoPicture * Math.Max(0, CloudBehind / 2 - Vector3.Dot(off, IntoPicture)); // never before whoever flies
        var behind = here + Vector3.Normalize(off) * Maths.Lerp(CloudBehind, CloudOver, (Time.Seconds - nearedAt) / Idles);
        cloud.Position = Maths.MoveTowards(cloud.Position with { Y = 0 }, behind with { Y = 0 }, CloudPace * Time.Delta) with { Y = height };
    }

    private void Hold(CharacterState hero)
    {
        (held, left, nearedAt) = (hero, float.MaxValue, Time.Seconds);
        FreeHands(hero, true);
        Sit(ComeToHand);
        Pose("startle");
        FightSounds.Tell("haul", hero);
        ThirdCamera.Shake(1);
        Mind.Speak(words[0], WordsSeconds);
    }

    /// <summary>What hangs up there is seen further into the picture than its ring on the ground: whoever or whatever is anywhere between that and his tip, as one sees it, is at him.</summary>
    private float FromHim(Vector3 below, Vector3 to)
    {
        var tip = Guest.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(Guest.Object);
        var eye = ThirdCamera.instance.Alive()?.Object.Position ?? tip;
        var way = eye.Y <= tip.Y ? default : BattleUtil.Flat(eye + (tip - eye) * ((eye.Y - below.Y) / (eye.Y - tip.Y)) - below);
        var share = way == default ? 0 : Math.Clamp(Vector3.Dot(BattleUtil.Flat(to - below), way) / way.LengthSquared(), 0, 1);
        return Between(below + way * share, to);
    }

    /// <summary>Both go where the hero wants to, one below the other.</summary>
    private void Fly(CharacterState hero)
    {
        ring.Position = sun.Position + Vector3.UnitY * OverGround; // that is where one's own ring has to go
        var hands = Lifts + ThirdCamera.HeightOf(hero.Object) * Handle;
        high = Maths.MoveTowards(high, hands, Rises * Time.Delta);
        foreach (var skin in hero.GetSkins())
            skin.Alive()?.Roll(Maths.RightOf(IntoPicture), Swings * MathF.Sin(Since * SwingPace) + 0.001f, hands, Math.Max(0, high - hands + Lifts) + Bobs * MathF.Sin(Since * SwingPace));
        Repeat(hero.Object, Hangs);
        ComeToHand();
        FaceUs();
        sun.Position = shaft.Position = Maths.MoveTowards(sun.Position, hero.Object.Position with { Y = sun.Position.Y }, Math.Max(0, falls - 1) * Pities * Time.Delta);
        if (FromHim(hero.Object.Position, sun.Position) > InSun)
            return;
        warm += Time.Delta;
        Dye(Warmth, 0.35f);
        if (warm < WarmSeconds)
            return;
        (warm, left) = (0, float.MaxValue);
        seen++;
        if (seen == Suns.Length)
        {
            Bask();
            return;
        }

        CostPlainly(Guest.hpPercent / (Suns.Length - seen + 1)); // it melts him
        Mind.Speak(words[seen], WordsSeconds);
        FightSounds.Tell("open", Guest);
        sun.Position = shaft.Position = NextSun;
    }

    private void LetGo()
    {
        if (held == null)
            return;
        held.Lean(Vector3.UnitZ, 0);
        held.GetComponent<ModelRenderer>().Alive()?.StopActing(Hangs);
        FreeHands(held, false);
        Sit(null);
        held = null;
    }

    private void LetGoIf(bool isMet)
    {
        if (!isMet || held == null)
            return;
        LetGo();
        droppedAt = Time.Seconds;
        falls++;
        Mind.Speak(words[^1], WordsSeconds);
    }

    /// <summary>His handle is in their hand, also as it is drawn.</summary>
    private void ComeToHand()
    {
        if (held.Alive()?.GetComponent<ModelRenderer>().Alive() is { } body)
            Guest.Object.Position = body.DrawnAt(Bone.HandL).Translation - Vector3.UnitY * Grips;
    }

    private void Sit(Action? how) => Guest.GetComponent<ModelRenderer>().Alive()?.Sits = how;

    private static void FreeHands(CharacterState hero, bool areFree) => hero.GetComponent<ModelRenderer>().Alive()?.HasHandsFree = areFree;
}
