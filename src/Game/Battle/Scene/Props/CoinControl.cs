/*
 * Moves one spilled coin through states that only go forward: falling, lying, flying, taken. Drop
 * builds the object and adds its worth to the shared CUR_TOTAL_COINS; OnFrame then spins it and
 * moves it as its state demands. A unit's touch and Event_AutoPickCoin both end in Pick, which
 * takes the worth off that total before the flight. FlyTo reports the worth through Event_PickCoin
 * on arrival and destroys the object.
 */
using System.Numerics;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A coin that was spilled: it falls, lies there until a unit touches it or all are gathered, and flies to the player.</summary>
[PerScene]
public sealed class CoinControl : Component, ITriggerListener
{
    private const string Look = "Prefab/Character/Collect/gold_coin";
    private const string Eaten = "Effect/Prefabs/Item/jinbi_eat";
    private const float Chest = 1, Reach = 0.3f, TouchRadius = 0.5f;
    private const float Throw = 1.6f, Rise = 3, Gravity = 9, FlightSpeed = 9, Spin = 180;

    /// <summary>What lies about is worth so much.</summary>
    public static float CUR_TOTAL_COINS;

    private Vector3 speed;
    private float ground, moneyNumber;
    private CoinState state;

    /// <summary>
    /// The order matters: Pick compares with it to turn away coins that are already on their way.
    /// </summary>
    private enum CoinState { Fall2Ground, OnGround, Pick, Picked }

    /// <summary>Lets a coin fall out of a place, in a direction.</summary>
    public static void Drop(Vector3 from, Vector3 way, float number, CoinType type)
    {
        CUR_TOTAL_COINS += number;
        var made = Resources.Load<SceneObject>(Look)?.Copy() ?? new SceneObject("coin");
        made.Position = from + Vector3.UnitY * Chest;
        made.LocalScale = new Vector3(type switch { CoinType.Big => 1.6f, CoinType.Small => 0.8f, _ => 1.15f });
        var coin = made.AddComponent<CoinControl>();
        (coin.ground, coin.moneyNumber) = (from.Y, number);
        // Only the sideways parts are scaled by Throw; a way.Y of 0.5 gives an upward speed of
        // 3.5.
        coin.speed = new Vector3(way.X * Throw, Rise + way.Y, way.Z * Throw);
        var body = made.AddComponent<SphereCollider>();
        (body.Radius, body.IsTrigger) = (TouchRadius, true);
    }

    public void Pick()
    {
        // A second call must not take the worth off the total again. A coin still falling passes,
        // and flies off from mid-air.
        if (state > CoinState.OnGround)
            return;
        CUR_TOTAL_COINS -= moneyNumber;
        state = CoinState.Pick;
    }

    protected override void OnCreated() => EventManager.Instance.AddListener<Event_AutoPickCoin>(PickAlone);

    protected override void OnFrame()
    {
        Object.LocalAngles += new Vector3(0, Spin * Time.Delta, 0);
        if (state == CoinState.Fall2Ground)
            Fall();
        else if (state == CoinState.Pick && CharacterManager.playerCS.Alive() is { } player)
            FlyTo(player.Object.Position + Vector3.UnitY * Chest);
    }

    protected override void OnDestroyed() => EventManager.Instance.RemoveListener<Event_AutoPickCoin>(PickAlone);

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (state == CoinState.OnGround && other.GetComponent<CharacterState>() != null)
            Pick();
    }

    private void PickAlone(Event_AutoPickCoin all) => Pick();

    private void Fall()
    {
        speed.Y -= Gravity * Time.Delta;
        var place = Object.Position + speed * Time.Delta;
        if (place.Y <= ground)
            (place.Y, state) = (ground, CoinState.OnGround);
        Object.Position = place;
    }

    private void FlyTo(Vector3 chest)
    {
        var way = chest - Object.Position;
        // One frame's step may exceed Reach: at 0.1 seconds it is 0.9, and a coin 0.5 away would
        // overshoot, so it counts as arrived.
        if (way.Length() > Math.Max(Reach, FlightSpeed * Time.Delta))
        {
            Object.Position += Vector3.Normalize(way) * FlightSpeed * Time.Delta;
            return;
        }

        state = CoinState.Picked;
        EventManager.Instance.Trigger(new Event_PickCoin(moneyNumber));
        Resource.CreateByPool(Eaten, null, chest);
        Object.Destroy();
    }
}
