using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps a widget over a point of the world. It hides while a boss enters, until one sees the fight again.</summary>
public sealed class UIFollowTarget : Component
{
    /// <summary>How far beyond the screen's edge it still follows, as a share of the screen.</summary>
    private static readonly Vector2 Margin = new(0.1172f, 0.1806f);

    public SceneObject? target;

    /// <summary>It says something over somebody's head.</summary>
    [NotContent] public bool IsPlate;

    /// <summary>It speaks of whoever stands on this plate of the screen, and lies below it: over them it would hide them.</summary>
    [NotContent] public SceneObject? Caption;

    private static readonly Vector2 OutOfSight = new(-Input.ScreenWidth, -Input.ScreenHeight);

    private const float OverHead = 0.4f;
    private const float BelowCaption = 52;

    protected override void OnStarted()
    {
        if (target != null)
            Follow();
    }

    protected override void OnLateFrame()
    {
        if (GameLibrary.isBossChuChang || Scenery.Current.ShowsLast)
            Object.Position = ScreenSpace.ToWorld(OutOfSight); // what of it is shown and what isn't stays as it was
        else if (target != null)
            Follow();
    }

    /// <summary>Goes there at once.</summary>
    public void Follow()
    {
        if (Camera.Main is not { } camera)
            return;
        if (Caption != null && Caption.ActiveInTree)
        {
            Object.Position = ScreenSpace.ToWorld(ScreenSpace.FromWorld(Caption.Position) - new Vector2(0, BelowCaption)) with { Z = Object.Parent?.Position.Z ?? 0 };
            return;
        }

        var (aside, isAway) = (Vector3.Zero, false);
        if (target!.GetComponentAbove<ModelRenderer>() is { } body)
        {
            // It goes along when they leap, and with foes wherever a blow sends them. Without a body to see there is no bar, nor over whose hands hold on to somebody: their portrait has it.
            var isFoes = !IsPlate && target.GetComponentAbove<CharacterState>() is { state: Modestatus.Monster };
            isAway = !IsPlate && (!body.IsSeen || SceneBaseManager.IsCarried(body.Object)) || isFoes && target.GetComponentAbove<CharacterState>() is { Invisible: true };
            aside = isFoes ? body.Strays : body.Beside + new Vector3(0, body.Hovers, 0);
        }

        var over = IsPlate ? new Vector3(0, ThirdCamera.HeightOf(target) + OverHead, 0) : default;
        var seen = camera.ToViewport(target.Position + aside + over);
        var place = new Vector2(seen.X * Input.ScreenWidth, seen.Y * Input.ScreenHeight);
        if (isAway || seen.Z <= 0 || seen.X < -Margin.X || seen.X > 1 + Margin.X || seen.Y < -Margin.Y || seen.Y > 1 + Margin.Y)
            place = OutOfSight;
        else if (!IsPlate && SceneUIManager.instance.Alive() is { } screen && screen.Plates.IsTaken(place))
            place = OutOfSight;
        Object.Position = ScreenSpace.ToWorld(place) with { Z = Object.Parent?.Position.Z ?? 0 };
    }
}
