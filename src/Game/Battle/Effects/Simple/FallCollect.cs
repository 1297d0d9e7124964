/*
 * Runs a pickup on one countdown: OnInit sets it, LogicUpdate lets it run out and then moves the
 * ball towards the player's hero step by step. On arrival LookTarget swaps the ball for its hit
 * look and schedules DestroyBall, which heals if the type says so and ends the effect. Touching a
 * player only raises OnCollect; it neither heals nor ends the ball.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A ball that lies for a moment, flies to the player's hero and is picked up.</summary>
public sealed class FallCollect : EffectBase, ITriggerListener
{
    /// <summary>Hears what was picked up, and by whom.</summary>
    public delegate void Trigger(SceneObject collect, SceneObject hero);

    private const float LiesFor = 2, Speed = 3, Near = 0.1f, ShowsFor = 0.2f;
    private const int Heals = 1, Healing = 100;

    [NotContent] public Trigger? OnCollect;
    public int type;
    public bool isFollowTarget = true;

    private float timer = LiesFor;
    private SceneObject? hit, ball;

    /// <summary>A ball out of the pool lies there like a new one.</summary>
    public override void OnInit()
    {
        timer = LiesFor;
        (hit, ball) = (Object.Find("hit"), Object.Find("ball"));
        ShowArrival(false);
    }

    public override void LogicUpdate()
    {
        timer -= logicDeltaTime;
        // Once DestroyBall is due the ball stands still; otherwise each update after arrival would
        // schedule it again.
        if (isFollowTarget && timer <= 0 && !IsCallDue(nameof(DestroyBall)) && CharacterManager.playerCS != null)
            LookTarget(CharacterManager.playerCS.Object.Position - Object.Position);
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag == "Player")
            OnCollect?.Invoke(Object, other.Object);
    }

    private void LookTarget(Vector3 way)
    {
        if (way.Length() >= Near)
        {
            // The step is cut to the way that is left, so the ball can't overshoot the hero and
            // swing back.
            Object.Position += Vector3.Normalize(way) * MathF.Min(Speed * logicDeltaTime, way.Length());
            return;
        }

        ShowArrival(true);
        CallLater(DestroyBall, ShowsFor);
    }

    private void DestroyBall()
    {
        // Hp takes away what it is given, so the minus sign makes this a gain of 100.
        if (type == Heals && CharacterManager.playerCS.Alive() is { } player)
            player.Hp(-Healing, HUDType.DamageEnemy, false, null, false);
        End();
    }

    private void ShowArrival(bool hasArrived)
    {
        if (hit != null)
            hit.Active = hasArrived;
        if (ball != null)
            ball.Active = !hasArrived;
    }
}
