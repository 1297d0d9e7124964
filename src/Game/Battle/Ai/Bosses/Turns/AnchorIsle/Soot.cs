/*
 * Blackens a character for a while: On gives the unit one such component and sticks smudges to its
 * head, OnFrame puffs smoke until the time is up and then switches the component off, and
 * OnDisabled takes the smudges away.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody stood where something went off: they have a black nose and smudges on their face, and their hair smokes, until it has worn off.</summary>
internal sealed class Soot : Component
{
    private const float SmokeEvery = 0.35f, SmokeSeconds = 1.5f, HairHigh = 0.5f;
    private const string Smoke = "Effect/Prefabs/Item/hair-smokes";

    private CharacterState unit = null!;
    private SceneObject? smudges;
    private float until, nextSmoke;

    public static void On(CharacterState unit, float seconds)
    {
        // Whoever is still black keeps the same component, and the time counts anew from now: with
        // 5 seconds left, a call for 2 leaves 2.
        var made = unit.Object.GetOrAddComponent<Soot>();
        (made.unit, made.until, made.Enabled) = (unit, Time.Seconds + seconds, true);
        if (made.smudges != null)
            return;
        made.smudges = new SceneObject("Soot", unit.Object.Parent) { LocalScale = unit.Object.LocalScale }.LookLike("soot_face");
        Stuck.On(unit, Bone.Head, made.smudges, default);
    }

    protected override void OnFrame()
    {
        if (Time.Seconds > nextSmoke && unit.GetComponent<ModelRenderer>().Alive() is { } body)
        {
            nextSmoke = Time.Seconds + SmokeEvery;
            EffectPool.Instance.Show(Smoke, Vector3.Transform(Vector3.UnitY * HairHigh, body.DrawnAt(Bone.Head)), SmokeSeconds);
        }

        Enabled = Time.Seconds < until;
    }

    protected override void OnDisabled()
    {
        smudges.Alive()?.Destroy();
        // Must be null again, or the next On would return early and show no smudges.
        smudges = null;
    }

    /// <summary>
    /// Otherwise the unit would keep this component when it is used again.
    /// </summary>
    protected override void OnReturnedToPool() => Destroy();
}
