using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Crates that only want a push: whoever steers a hero there has them fall. Nobody does so on auto.</summary>
internal sealed class WobblyStack : Component
{
    private const float Reach = 1.15f, Size = 1.4f, Sway = 7, SwayPace = 9, Fall = 90, FallSeconds = 0.35f, DustSeconds = 2, FliesHigh = 1.6f, LiesSeconds = 1.6f;
    private const string Crates = "wobbly_stack", Dust = "Effect/Prefabs/Item/crates";

    private Action<CharacterState>? topples;
    private Func<Vector3?>? victim;
    private float fellAt;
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
        foreach (var part in (ReadOnlySpan<string>)[Crates, "ring_help"])
            new SceneObject(part, stack) { LocalScale = new Vector3(part == Crates ? Size * times : Size) }.LookLike(part);
        var made = stack.AddComponent<WobblyStack>();
        (made.topples, made.victim, made.isForHero) = (topples, victim, isForHero);
        stack.Find("ring_help")!.Active = isForHero;
        return made;
    }

    protected override void OnFrame()
    {
        var crates = Object.Find(Crates)!;
        if (topples is null)
        {
            var share = Math.Min(1, (Time.Seconds - fellAt) / FallSeconds);
            crates.LocalAngles = new Vector3(0, 0, Fall * share);
            if (share < 1 && victim?.Invoke() is { } below)
                crates.Position = Maths.Arc(Object.Position, below, FliesHigh, share);
            return;
        }

        crates.LocalAngles = new Vector3(0, 0, Sway * MathF.Sin(Time.Seconds * SwayPace));
        if (isForHero && CharacterManager.Steered is { } hero && Vector3.Distance(hero.Object.Position, Object.Position) < Reach)
            Push(hero);
    }

    /// <summary>Somebody has run into it.</summary>
    public void Push(CharacterState hero)
    {
        if (topples is not { } follows)
            return;
        (topples, fellAt) = (null, Time.Seconds);
        Object.Find("ring_help")!.Active = false;
        EffectPool.Instance.Show(Dust, Object.Position, DustSeconds);
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", hero, true);
        CallLater(() => Object.Destroy(), victim is null ? 2 * FallSeconds : FallSeconds + LiesSeconds);
        follows(hero);
    }
}
