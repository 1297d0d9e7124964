using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who chases has a tale, while somebody steers: they say what they want, and whatever falls on them has them come back with more
/// of it. In the end that carries them past the hero, and on to where they fight.
/// </summary>
internal sealed class ChaseTale : Component, IDeed
{
    /// <summary>
    /// What they say, in this order: first they and then the hero, at each stack they as it falls and as they come back, and both
    /// as they pass.
    /// </summary>
    private const int Answer = 1, Buried = 2, EachStack = 2, Passes = 6, Farewell = 7;

    private const float WordsSeconds = 2, AnswersAfter = 1.9f, ByesAfter = 1.1f, LandsAfter = 0.35f, GrowSeconds = 0.4f,
        Hops = 0.5f;

    /// <summary>They slide so fast, beyond the hero as one looks, and slower and slower once they are nearly there.</summary>
    private const float Fast = 11, Brakes = 1.6f, Beside = 1.9f, Past = 1, Sideways = 5, LiesOn = 6;

    private const float CaughtSeconds = 2.8f, Seen = 0.05f, Step = 0.55f, Aside = 0.16f, OverGround = 0.06f, Wiped = 0.8f;

    /// <summary>Who has stepped into something goes on with it, by hops: so high, and so often.</summary>
    private const float Clumps = 0.3f, ClumpEvery = 0.45f, BootSize = 1.1f;

    private readonly Queue<SceneObject> prints = [];
    private Kind kind = null!;
    private string[] words = [];
    private CharacterState chaser = null!, hero = null!;
    private SceneObject end = null!;
    private SceneObject? pride, boot;
    private float nextClump;
    private Vector3 trod;
    private int stacks;

    /// <summary>What they say as soon as one sees them again.</summary>
    private int? boast;
    private bool isLeft;

    /// <summary>They have no eyes for the hero any more.</summary>
    public bool IsSliding { get; private set; }

    /// <summary>So many stand on the way.</summary>
    public int Stacks { get; set; }

    public string? Asks => IsSliding ? null : TI18N.GetLang(kind.Asks);

    /// <summary>Where she runs into them by herself that is said shortly before she does, and not while there are none.</summary>
    public bool Works => !Charges || IsNearCrates;

    /// <summary>Some stand a little way ahead of her.</summary>
    public bool IsNearCrates { get; set; }

    public (float Done, int All) Progress => (stacks, Stacks);

    public bool HasPassed => this == null;

    /// <summary>They run into the stacks by themselves, along a lane that one has to leave.</summary>
    public bool Charges => kind.Charges;

    /// <summary>Who has no brakes is stopped by nothing but the last of them.</summary>
    public bool HasNothingToHit => Charges && Stacks > 0 && stacks == Stacks;

    /// <summary>Whom they hit is mopped up, too.</summary>
    public bool Catches => kind.MindsPrints;

    /// <summary>What they throw where the hero is about to be.</summary>
    public string? Throws => kind.Boot;

    private static Kind? Of(int level) => level switch
    {
        111 => new Kind("great_mop", Bone.HandL, -38, [1.1f, 1.6f], "slips", "StackMeetsChaser", MindsPrints: true, Boot: "mop_bucket"),
        207 => new Kind("great_sail", Bone.Chest, 0, [0.8f, 1.25f], "startle", "ChaserCantBrake", Charges: true),
        _ => null,
    };

    /// <param name="end">Where they fight.</param>
    public static ChaseTale? Begin(CharacterState chaser, CharacterState hero, SceneObject end)
    {
        if (!StoryRules.ChasesAreTales || Of(GameLibrary.dungeonId) is not { } kind)
            return null;
        var tale = chaser.Object.AddComponent<ChaseTale>();
        (tale.kind, tale.chaser, tale.hero, tale.end) = (kind, chaser, hero, end);
        (tale.words, tale.trod) = (TI18N.GetLang($"ChaseWords_{GameLibrary.dungeonId}").Split('|'), hero.Object.Position);
        return tale;
    }

    public void Open()
    {
        Say(chaser, 0);
        CallLater(() => Say(hero, Answer), AnswersAfter);
    }

    /// <summary>The hero is caught, and gets what the floor gets.</summary>
    /// <param name="line">Of what they say then: that goes for ears, for gold, or for gold the next time.</param>
    public void Catch(int line)
    {
        if (hero.GetComponent<ModelRenderer>() is { } body)
        {
            body.Shake(default, up: 2 * Hops);
            body.Act("startle");
        }

        GetComponent<ModelRenderer>()?.Act("victory");
        Rolling.Dust(hero.Object.Position);
        FightSounds.Tell("slips", hero);
        if (CharacterManager.IsSteered)
            FightWords.Say(Object, TI18N.GetLang("ChaseCaught_111").Split('|')[line], CaughtSeconds, () => this != null);
    }

    /// <summary>A stack comes down on them.</summary>
    /// <param name="seconds">So long it keeps them.</param>
    public void Bury(float seconds)
    {
        var turn = stacks++;
        if (stacks == Stacks)
            DeedLine.End(this, isDone: true);
        CallLater(Fall, LandsAfter);
        if (turn >= kind.Sizes.Length)
            return;
        Say(chaser, Buried + EachStack * turn);
        CallLater(() => ComeBack(turn), seconds);
    }

    /// <summary>Nothing holds them any more.</summary>
    public void Slide()
    {
        if (IsSliding || !CharacterManager.IsSteered)
            return;
        IsSliding = true;
        chaser.moveSpeed = 0;
        if (GetComponent<Boss_AI>() is { } mind)
            mind.Enabled = false;
        if (GetComponent<HeavySteps>() is { } steps)
            steps.Enabled = false;
        chaser.pm!.nav.Enabled = false;
        if (GetComponent<ModelRenderer>() is { } body)
        {
            Object.Position += body.Aside;
            body.Aside = default;
            body.Act(kind.Pose, hold: LiesOn);
        }

        FightSounds.Tell("slips", chaser);
        Say(chaser, Passes);
        CallLater(() => Say(hero, Farewell), ByesAfter);
    }

    protected override void OnFrame()
    {
        if (IsSliding)
            Glide();
        else if (boast is { } line && Camera.Main is { } camera && camera.ToViewport(Object.Position).X > Seen)
        {
            boast = null;
            Say(chaser, line);
        }

        if (boot != null && !IsSliding && chaser.moveSpeed > 0 && Time.Seconds > nextClump)
        {
            nextClump = Time.Seconds + ClumpEvery;
            GetComponent<ModelRenderer>()?.Shake(default, up: Clumps);
            FightSounds.Tell("bump", chaser);
        }

        if (kind.MindsPrints)
            Tread();
    }

    protected override void OnDestroyed()
    {
        foreach (var print in prints)
            print.Destroy();
        if (pride != null)
            pride.Destroy();
        if (boot != null)
            boot.Destroy();
    }

    private void Say(CharacterState who, int line)
    {
        if (CharacterManager.IsSteered && who.IsStanding())
            FightWords.Say(who.Object, words[line], WordsSeconds, () => this != null && !GameLibrary.isBossChuChang); // the fight has words of its own
    }

    private void Fall()
    {
        Rolling.Dust(Object.Position);
        FightSounds.Tell("slips", chaser);
        if (GetComponent<ModelRenderer>() is { } body && !IsSliding)
        {
            body.Shake(-Object.Forward, up: Hops);
            body.Act(kind.Pose);
        }
    }

    /// <summary>With more of what they are proud of.</summary>
    private void ComeBack(int turn)
    {
        if (IsSliding)
            return;
        GetComponent<ModelRenderer>()?.StopActing(kind.Pose);
        if (pride != null)
            pride.Destroy();
        var size = new Vector3(Object.LocalScale.X * kind.Sizes[turn]);
        pride = new SceneObject(kind.Pride, Object.Parent).LookLike(kind.Pride);
        Stuck.On(chaser, kind.Bone, pride, default, new Vector3(kind.Leans, 0, 0));
        GrowTween.Begin(pride, size / 4, size, GrowSeconds);
        if (turn > 0 && kind.Boot != null)
        {
            boot = new SceneObject(kind.Boot, Object.Parent) { LocalScale = new Vector3(Object.LocalScale.X * BootSize) }.LookLike(kind.Boot);
            Stuck.On(chaser, Bone.FootL, boot, new Vector3(0, 0.12f, 0), new Vector3(180, 0, 0));
        }

        boast = Buried + EachStack * turn + 1;
    }

    private void Glide()
    {
        if (FirstCamera.Onwards is not { } onwards)
            return;
        var (here, right) = (Object.Position, Maths.RightOf(onwards));
        var isPast = Vector3.Dot(here - hero.Object.Position, onwards) > Past;
        var aside = isPast ? Vector3.Dot(end.Position - here, right) : Vector3.Dot(hero.Object.Position - here, right) - Beside;
        var pace = Math.Clamp(Vector3.Dot(end.Position - here, onwards) * Brakes, 0, Fast);
        Object.Position = here + (onwards * pace + right * Math.Clamp(aside / Time.Delta, -Sideways, Sideways)) * Time.Delta;
        Object.Rotation = Maths.LookRotation(onwards, Vector3.UnitY);
    }

    /// <summary>Boots leave prints, and whoever has just mopped there wipes them away.</summary>
    private void Tread()
    {
        var here = hero.Object.Position;
        if (Vector3.Distance(here, trod) > Step)
        {
            var ahead = Vector3.Normalize((here - trod) with { Y = 0 });
            (trod, isLeft) = (here, !isLeft);
            var print = new SceneObject("Print", Object.Parent)
            {
                Position = here + Maths.RightOf(ahead) * (isLeft ? -Aside : Aside) + Vector3.UnitY * OverGround,
                Angles = new Vector3(0, Maths.Bearing(ahead), 0),
            }.LookLike("boot_print");
            prints.Enqueue(print);
        }

        while (!IsSliding && prints.TryPeek(out var oldest) && Vector3.Distance(oldest.Position, Object.Position) < Wiped)
            prints.Dequeue().Destroy();
    }

    /// <param name="Pride">The thing of which they bring more.</param>
    /// <param name="Leans">Backwards, in degrees: words stand over their head.</param>
    /// <param name="Pose">How they lie there, and slide.</param>
    /// <param name="Boot">What the second stack leaves on one of their feet.</param>
    private sealed record Kind(string Pride, Bone Bone, float Leans, float[] Sizes, string Pose, string Asks,
        bool MindsPrints = false, bool Charges = false, string? Boot = null);
}
