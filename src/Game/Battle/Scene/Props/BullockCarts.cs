using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Drives the escorted cart along its way. Blows shake off what it carries.</summary>
public sealed partial class BullockCarts : Component
{
    private const float AtPoint = 0.5f;

    /// <summary>Whoever is this near stands in its way.</summary>
    private const float InTheWay = 2.5f;

    /// <summary>A purse falls with each such share of the cart's health; the last ones stay longest.</summary>
    private const float PurseShare = 0.12f;
    private const int Kept = 4;

    /// <summary>The screen warns once below each.</summary>
    private const int Half = 50, Fifth = 20;

    /// <summary>The cart has arrived.</summary>
    [NotContent] public Action? OnArrDes;

    /// <summary>Its way, point by point.</summary>
    [NotContent] public IReadOnlyList<SceneObject> Way = [];

    private List<SceneObject> purse = [];
    private int next;
    private bool firstLess50 = true, firstLess20 = true;

    /// <summary>The cart may drive.</summary>
    public bool isMove { get; set; } = true;

    /// <summary>It rolls.</summary>
    public bool IsDriving { get; private set; }

    /// <summary>The point that it drives to; none after the last.</summary>
    public SceneObject? autoPoint => next < Way.Count ? Way[next] : null;

    /// <summary>The cart was hit: the player is told (whoever drives it hears it in the corner, with what helps), and a purse may fall off.</summary>
    public void BeAttacked(CharacterState cs)
    {
        if (SceneUIManager.instance.Alive() is { } screen)
        {
            if (IsShowBloodScreen(cs) && SceneBaseManager.instance.Alive() is { } scene)
                screen.gamePrompt.Alive()?.SwitchBloodScreen(true, StoryRules.CartIsDriven, (int)scene.sceneType);
            screen.escoiNpc.Alive()?.SetNpcHpValue(cs.currentHp, cs.maxHp);
        }

        var share = PurseShare * cs.maxHp;
        if (purse.Count == 0 || Math.Abs(purse.Count - (cs.currentHp - Kept * share) / share) < 1)
            return;
        purse[^1].Active = false;
        purse.RemoveAt(purse.Count - 1);
    }

    protected override void OnStarted() => purse = [.. Object.Children.Where(static child => child.Name == "Purse")];

    protected override void OnFixedStep()
    {
        if (autoPoint is not { } goal || GetComponent<CharacterState>() is not { isDie: false, pm: { } motion })
            return;
        if (!isMove || GameLibrary.isBossChuChang || IsBarred())
        {
            if (IsDriving)
                motion.Stop(true);
            IsDriving = false;
            return;
        }

        IsDriving = true;
        if (Flat(goal.Position - Object.Position) > AtPoint)
        {
            motion.Move(goal.Position, true);
            return;
        }

        if (++next < Way.Count)
            return;
        motion.Stop(true);
        OnArrDes?.Invoke();
    }

    private bool IsBarred()
    {
        foreach (var foe in SceneBaseManager.instance.Alive()?.enemy ?? [])
        {
            if (foe.IsStanding() && Flat(foe.Object.Position - Object.Position) < InTheWay)
                return true;
        }

        return false;
    }

    private static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();

    private bool IsShowBloodScreen(CharacterState cs)
    {
        var percent = (int)((float)cs.currentHp / cs.maxHp * 100);
        switch (percent)
        {
            case > Fifth and < Half when firstLess50:
                firstLess50 = false;
                return true;
            case < Fifth when firstLess20:
                firstLess20 = false;
                return true;
            default:
                return false;
        }
    }
}
