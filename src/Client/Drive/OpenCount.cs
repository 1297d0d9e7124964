using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How much one sees of the steered hero and of the ground around their feet, whatever stands, flies or lies before them, and the moments in which too little of it is seen for too long.</summary>
internal sealed class OpenCount
{
    /// <summary>As far around the hero as somebody stands who strikes them.</summary>
    private const float Around = 1.3f;

    /// <summary>From this share on it is hidden, once that has lasted so many seconds.</summary>
    private const float TooMuch = 0.35f, Noticed = 0.5f;

    /// <summary>What is lower than this lies on the ground, and is a part of it.</summary>
    private const float Flat = 0.3f;

    /// <summary>So far from the hero somebody may still hide them.</summary>
    private const float Near = 7;
    private const int Rings = 2, Places = 10, Told = 5;

    /// <summary>From this width on one sees the hero's ground through whoever is open there.</summary>
    private const float OpenGround = 0.3f;

    private readonly Dictionary<string, (float Seconds, float Since)> open = [];
    private readonly List<ModelRenderer> near = [];
    private readonly List<(float Seconds, float Since, string By)> moments = [];
    private readonly Dictionary<string, float> now = [], all = [];
    private float lookedAt, seconds, hidden, since, lasted;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        var passed = Math.Clamp(Time.RealSeconds - lookedAt, 0, 0.3f);
        lookedAt = Time.RealSeconds;
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang || hero.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } own)
        {
            End();
            return;
        }

        var eye = camera.Object.Position;
        var ground = new List<Vector3>();
        for (var i = 0; i < Rings * Places; i++)
            ground.Add(own.Foot + Maths.Towards(i * 360f / Places, Around * (1 + i / Places) / Rings) + Vector3.UnitY * 0.05f);
        var count = ground.Count;
        seconds += passed;
        ModelRenderer.FindNear(own.Foot, Near, near);
        foreach (var body in near)
        {
            if (body == own || !body.IsActiveAndEnabled || body.Presence < 0.5f || body.Tint.A < 0.5f || !body.CastsShadow || body.Model.Alive() is not { } looks || looks.Plain.High.Y * body.Object.WorldScale.Y < Flat || body.Object.IsBelow(own.Object))
                continue;
            if (body.Opens && camera.Opening.W >= OpenGround)
            {
                var (much, first) = open.GetValueOrDefault(NameOf(body, hero), (0, Time.RealSeconds));
                open[NameOf(body, hero)] = (much + passed, first);
                continue;
            }

            var before = ground.Count;
            body.Hide(ground, eye);
            if (ground.Count == before)
                continue;
            var (name, share) = (NameOf(body, hero), (float)(before - ground.Count) / count * passed);
            now[name] = now.GetValueOrDefault(name) + share;
            all[name] = all.GetValueOrDefault(name) + share;
        }

        var isHidden = 1 - (float)ground.Count / count;
        hidden += isHidden * passed;
        if (isHidden < TooMuch)
        {
            End();
            return;
        }

        since = lasted == 0 ? Time.RealSeconds : since;
        lasted += passed;
    }

    public override string ToString()
    {
        End();
        return $"the ground around the hero hidden {hidden / Math.Max(seconds, 1):P1} ({string.Join(", ", all.OrderByDescending(static one => one.Value).Take(Told).Select(one => $"{one.Key} {one.Value / Math.Max(seconds, 1):P1}"))}), for long {moments.Sum(static one => one.Seconds) / Math.Max(seconds, 1):P0}{string.Concat(moments.OrderByDescending(static one => one.Seconds).Take(Told).Select(static one => $" ({one.By} {one.Seconds:0.0} s from {one.Since * 100:000000} on)"))}; open are {(open.Count == 0 ? "none" : string.Join(", ", open.Select(static one => $"{one.Key} {one.Value.Seconds:0.0} s from {one.Value.Since * 100:000000} on")))}";
    }

    private void End()
    {
        if (lasted > Noticed)
            moments.Add((lasted, since, string.Join("+", now.OrderByDescending(static one => one.Value).Take(2).Select(static one => one.Key))));
        lasted = 0;
        now.Clear();
    }

    private static string NameOf(ModelRenderer body, CharacterState hero)
    {
        for (var above = body.Object; above != null; above = above.Parent)
        {
            if (above.GetComponent<CharacterState>().Alive() is { } unit)
                return $"{(unit.groupIndex == hero.groupIndex ? "friend" : unit.state == Modestatus.Boss ? "guest" : unit.isDie ? "fallen foe" : "foe")}{(above == body.Object ? "" : "'s " + body.Object.Name)}";
        }

        return body.Object.Name;
    }
}
