using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// An ordinary foe has missed the player's hero, or was bowled over by one who has, and lies open for a moment: a blow sends it flying. All such foes glow, and the one whom the next blow is for
/// wears the sign of a guest who lies open, with stars that go out as its time does. What was begun in time still finds it there. Auto has nothing of it.
/// </summary>
internal sealed class Opening : Component
{
    private const string Too = "Effect/Prefabs/Team/open-too";

    /// <summary>From so far away its sign has the size of its description: on the screen it is always as large.</summary>
    private const float UsualDistance = 5;

    private CharacterState unit = null!;
    private SceneObject? sign;
    private string? shown;
    private float since, until;
    private bool isWaiting;

    public static void Begin(CharacterState foe, float seconds)
    {
        if (!StoryRules.IsEarlyOrdinary || CharacterManager.Steered == null || foe.Alive() is not { isDie: false, state: Modestatus.Monster })
            return;
        var made = foe.Object.GetOrAddComponent<Opening>();
        (made.unit, made.since, made.until, made.isWaiting, made.Enabled, foe.IsOpen) = (foe, Time.Seconds, Time.Seconds + seconds, false, true, true);
    }

    public static void End(CharacterState? foe) => foe.Alive()?.GetComponent<Opening>().Alive()?.Enabled = false;

    /// <summary>Whom a blow is for before all others: the next of those who lie open, within so many paces.</summary>
    public static CharacterState? Next(CharacterState hero, float within)
    {
        var (next, least) = ((CharacterState?)null, float.MaxValue);
        foreach (var foe in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (foe.IsOpen && foe.state == Modestatus.Monster && BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position) is var far && far < least && BattleUtil.IsTargeted(hero, foe, within) && !BattleUtil.IsOffTheRoad(hero, foe))
                (next, least) = (foe, far);
        }

        return next;
    }

    protected override void OnFrame()
    {
        if (HomeBell.IsDance)
            (since, until) = (since + Time.Delta, until + Time.Delta);
        if (!unit.IsStanding() || CharacterManager.Steered is not { } hero || Time.Seconds >= until && !CharacterManager.IsStrikingSince(unit, until))
        {
            Enabled = false;
            return;
        }

        if (Time.Seconds >= until && !isWaiting)
        {
            isWaiting = true;
            unit.AddStatesOf(Tumble.Dazed, hero);
        }

        // Whoever stands on red ground leaves that first.
        Show(EffectBossWarn.Awaits(hero) ? null : Next(hero, hero.TargetRange) == unit ? Boss_AI.OpenSign : Too);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Show(null);
        unit.Alive()?.IsOpen = false;
    }

    protected override void OnReturnedToPool() => Destroy();

    private void Show(string? looks)
    {
        if (looks != shown)
        {
            if (sign != null)
                EffectPool.Instance.Despawn(sign, true);
            (shown, sign) = (looks, looks == null ? null : EffectPool.Instance.Spawn(looks));
            if (sign == null)
                return;
            sign.SetParent(Object, Keep.Local);
            (sign.LocalPosition, sign.LocalScale, sign.Active) = (Vector3.UnitY * (ThirdCamera.HeightOf(Object) / Object.LocalScale.Y), Vector3.One / Object.LocalScale.Y, true);
        }

        if (sign.Alive()?.GetComponent<EffectPlayer>() is not { } player || Camera.Main is not { } camera)
            return;
        player.Left = Math.Clamp((until - Time.Seconds) / (until - since), 0, 1);
        player.Size = Vector3.Distance(camera.Object.Position, sign!.Position) / UsualDistance;
    }
}
