using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The stick that walks: appears under the pointer that is pressed at the lower left of the fight, and leans unseen with the keys.
/// </summary>
[StageOrder(-1)]
public sealed class EasyTouch : Component
{
    private const float range = 80, FadeSeconds = 0.25f;
    private const int Nobody = -1;

    public static EasyTouch? instance;

    /// <summary>Touches begin here, and are followed here.</summary>
    private static readonly Vector2 Zone = new(0.32f * Input.ScreenWidth, 0.56f * Input.ScreenHeight);

    private static readonly Vector2 LeastCentre = new(120), MostCentre = new(280);

    private SceneObject? up;
    private Vector3 home, knobHome;
    private Vector2 startPos;
    private int fingerId = Nobody;

    /// <summary>How far the knob leans, to the right and up: at most 1 each way.</summary>
    public Vector2 upPosition { get; private set; }

    protected override void OnCreated()
    {
        instance = this;
        up = Object.Find("up");
        (home, knobHome) = (Object.LocalPosition, up.Alive()?.LocalPosition ?? Vector3.Zero);
    }

    protected override void OnDisabled()
    {
        fingerId = Nobody;
        Rest();
    }

    protected override void OnFrame()
    {
        if (fingerId == Nobody && !Begin())
            LeanByKeys();
        else
            Follow();
        ShowForWhoNeedsIt();
    }

    private static bool IsInZone(Vector2 point) => point.X < Zone.X && point.Y < Zone.Y;

    private bool Begin()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Phase != TouchPhase.Began || touches[i].Position.Y < FightTouch.BandHeight || !IsInZone(touches[i].Position) || TouchRouter.Find(touches[i].Position) != null)
                continue;
            fingerId = touches[i].Id;
            startPos = Vector2.Clamp(touches[i].Position, LeastCentre, MostCentre);
            Object.Position = ScreenSpace.ToWorld(startPos);
            Fade(isHeld: true);
            return true;
        }

        return false;
    }

    private void Follow()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Id != fingerId || touches[i].Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                continue;
            if (IsInZone(touches[i].Position))
                Lean((touches[i].Position - startPos) / range);
            return;
        }

        fingerId = Nobody;
        Rest();
        Fade(isHeld: false);
    }

    private void LeanByKeys()
    {
        var way = SteeringKeys.Way;
        if (way != Vector2.Zero && upPosition == Vector2.Zero)
            KeyBadge.Note(Object.Parent!);
        if (way == Vector2.Zero && upPosition == Vector2.Zero)
            return;
        Lean(way);
    }

    private void Lean(Vector2 way)
    {
        upPosition = way.Length() > 1 ? Vector2.Normalize(way) : way;
        if (up != null)
            up.LocalPosition = knobHome + new Vector3(upPosition * range, 0);
    }

    private void Rest()
    {
        Object.LocalPosition = home;
        Lean(Vector2.Zero);
    }

    /// <summary>Who walks with the keys needs no stick: it comes back under a finger.</summary>
    private void ShowForWhoNeedsIt()
    {
        // Elsewhere than in the story everybody has learnt to walk, and what their heroes did stands there.
        var knows = KeyBadge.Knows(Object.Parent!) || !StoryRules.IsStory && !Global.isFightGuide;
        var goal = FightTouch.IsDecided || fingerId == Nobody && knows ? 0 : 1;
        if (Object.GetComponentAbove<Panel>() is { } panel && panel.Alpha != goal)
            panel.Alpha = Maths.MoveTowards(panel.Alpha, goal, Time.RealDelta / FadeSeconds);
    }

    private void Fade(bool isHeld)
    {
        if (GetComponent<FadeTween>() is { } fade)
            fade.Play(backwards: !isHeld);
    }
}
