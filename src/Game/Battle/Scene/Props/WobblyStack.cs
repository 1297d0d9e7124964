using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Crates that only want a push: whoever steers a hero there has them fall. Nobody does so on auto.</summary>
internal sealed class WobblyStack : Component
{
    /// <summary>Whoever runs there pushes it as soon as their ring touches its own.</summary>
    private const float Reach = 1.45f, RingSize = 4.6f;

    private const float Size = 1.4f, Sway = 7, SwayPace = 9, DustSeconds = 2;
    private const string Dust = "Effect/Prefabs/Item/crates";

    /// <summary>Each flies by itself, so much later and further than the one below it, bounces off whom it meets or where it lands, and lies there.</summary>
    private const float FliesHigh = 1.5f, FlySeconds = 0.36f, Next = 0.09f, Lower = 0.35f, BounceHigh = 0.45f, BounceSeconds = 0.3f, LiesSeconds = 1.4f, Half = 0.13f;

    /// <summary>From below: where the middle of each is, and how it is turned on the one before. They end so far to either side, and so far before them.</summary>
    private static readonly (string Looks, Vector3 At, float Turned, Vector2 Ends)[] Crates =
        [("crate", new(0, 0.14f, 0), 0, new(0.75f, 0.5f)), ("crate_banded", new(0.04f, 0.39f, 0), 24, new(-0.95f, 0.25f)), ("crate_noted", new(-0.03f, 0.6f, 0), -14, new(0.15f, 1.1f))];

    private Action<CharacterState>? topples;
    private Func<Vector3?>? victim;
    private SceneObject pile = null!;
    private float size;
    private bool isForHero;

    /// <summary>It still stands.</summary>
    public bool IsStanding => topples is not null;

    /// <param name="topples">What comes of it; gets the hero who pushed.</param>
    /// <param name="times">So many times as large as usual.</param>
    /// <param name="victim">On whom it falls; else it falls where it stands.</param>
    /// <param name="isForHero">Whoever steers pushes it by running into it.</param>
    public static WobblyStack Put(SceneObject parent, Vector3 place, Action<CharacterState> topples, float times = 1, Func<Vector3?>? victim = null, bool isForHero = true)
    {
        var stack = new SceneObject("Stack", parent) { Position = place };
        new SceneObject(Signs.Thing, stack) { LocalScale = new Vector3(RingSize), Active = isForHero }.LookLike(Signs.Thing);
        var made = stack.AddComponent<WobblyStack>();
        (made.topples, made.victim, made.isForHero, made.size, made.pile) = (topples, victim, isForHero, Size * times, new SceneObject("Pile", stack));
        foreach (var (looks, at, turned, _) in Crates)
            new SceneObject(looks, made.pile) { LocalPosition = at * made.size, LocalScale = new Vector3(made.size), LocalAngles = new Vector3(0, turned, 0) }.LookLike(looks);
        return made;
    }

    protected override void OnFrame()
    {
        if (topples is null)
            return;
        pile.LocalAngles = new Vector3(0, 0, Sway * MathF.Sin(Time.Seconds * SwayPace));
        if (isForHero && CharacterManager.Steered is { } hero && Vector3.Distance(hero.Object.Position, Object.Position) < Reach)
            Push(hero);
    }

    /// <summary>Somebody has run into it.</summary>
    public void Push(CharacterState hero)
    {
        if (topples is not { } follows)
            return;
        topples = null;
        Object.Find(Signs.Thing)!.Active = false;
        EffectPool.Instance.Show(Dust, Object.Position, DustSeconds);
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", hero, true);
        foreach (var (n, crate) in pile.Children.ToArray().Index())
            Throw(crate, n);
        CallLater(() => Object.Destroy(), FlySeconds + Next * Crates.Length + BounceSeconds + LiesSeconds);
        follows(hero);
    }

    private void Throw(SceneObject crate, int n)
    {
        var (place, half, ends) = (Object.Position, Half * size, Crates[n].Ends * size);
        var into = ThirdCamera.Into;
        Tossed.Begin(crate, () => (place = victim?.Invoke() ?? place) with { Y = Object.Position.Y + half * (victim is null ? 1 : 5) } + Maths.RightOf(into) * (ends.X / 2), FliesHigh - n * Lower, FlySeconds + n * Next, 1, () =>
        {
            Rolling.Dust(crate.Position);
            var rests = crate.Position with { Y = Object.Position.Y + half } + Maths.RightOf(into) * ends.X - into * ends.Y;
            Tossed.Begin(crate, () => rests, BounceHigh, BounceSeconds, n % 2 == 0 ? 0.25f : -0.5f, () => Rolling.Dust(rests));
        });
    }
}
