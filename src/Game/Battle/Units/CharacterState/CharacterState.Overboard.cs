using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where the ground ends above water, hard blows throw small foes down, and that was all they had to say.
public sealed partial class CharacterState
{
    /// <summary>How near to the edge, and how far beyond it they fall.</summary>
    private const float Brink = 1.1f, Beyond = 0.8f, Sinks = 1.2f, SplashSeconds = 1.5f;

    /// <summary>In a wave that is far ahead of its time nobody goes over: they only stagger at the edge.</summary>
    private const float InTime = 0.75f;
    private const string SplashEffect = "Effect/Prefabs/Monster/overboard";

    private bool CanGoOver => state == Modestatus.Monster && Paced >= InTime && ThirdCamera.HeightOf(Object) <= Large * UsualHeight;

    /// <summary>A player's own skill, or the last blow of a row, that meets a small foe towards the edge. On auto nobody aims there.</summary>
    private bool GoesOver(SkillNode blow, CharacterState? attacker, bool isCritical)
    {
        if (attacker == null || !attacker.IsMainHero || !CharacterManager.IsSteered || SceneBaseManager.instance.Alive() is { HasHeavyHands: true }
            || !CanGoOver || WeightOf(attacker, blow, isCritical) < Last)
            return false;
        var way = (Object.Position - attacker.Object.Position) with { Y = 0 };
        if (way.Length() < 0.01f || OverTheEdge(Vector3.Normalize(way) * Brink) == null)
            return false;
        Paced = 1; // who is gone is gone, however early
        FirstTimes.Tell("ThrownOver", static () => FirstTimes.IsBeforeGuest && SceneBaseManager.instance.Alive()?.enemy.Exists(static foe => foe.IsStanding() && foe.CanGoOver) == true);
        return true;
    }

    /// <summary>Somebody has flown into it, or a thing of the place: that way it falls, if it does.</summary>
    internal Vector3? Flung { get; set; }

    /// <summary>Throws it so far. Tells whether that was over the edge.</summary>
    internal bool Fling(Vector3 way, CharacterState hero)
    {
        Flung = way;
        if (!CanGoOver || OverTheEdge(way) == null)
            return false;
        Paced = 1;
        Hp(maxHp, HUDType.DamagePlayer, true, hero, false);
        return isDying;
    }

    /// <summary>Where a throw ends that leads past the edge; none where there is ground, or something stands in the way.</summary>
    private Vector3? OverTheEdge(Vector3 way)
    {
        if (FieldSight.Below <= 0 || !Navigation.Ray(Object.Position, Object.Position + way, out var edge))
            return null;
        var on = -Vector3.Normalize(edge.Normal) * Beyond; // straight off it, or who is thrown along the edge would fall through the boards
        return Navigation.IsBeyond(edge.Position + on / 2) ? edge.Position - Object.Position + on - new Vector3(0, FieldSight.Below + Sinks, 0) : null;
    }

    private void Splash()
    {
        if (GetComponent<ModelRenderer>() is { } body)
            Splash(body.Lying with { Y = Object.Position.Y - FieldSight.Below });
    }

    internal static void Splash(Vector3 place) => EffectPool.Instance.Show(SplashEffect, place, SplashSeconds);
}
