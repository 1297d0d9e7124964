using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The heroes who can be chosen first, side by side in their scene. The camera goes over to the one that is chosen, who is
/// glad about it.
/// </summary>
public sealed class HeroStands : Component
{
    /// <summary>Where the camera stands, seen from a hero.</summary>
    private static readonly Vector3 ViewFrom = new(0.19f, 0.52f, -2f);

    /// <summary>Share of the way that is left after each second.</summary>
    private const float Glide = 0.004f;

    private readonly List<ModelRenderer> heroes = [];
    private int chosen = -1;
    private float victoryEnd = -1;

    /// <summary>Lets the heroes take their places. A place that the scene lacks stays without one.</summary>
    public void Fill(IReadOnlyList<SkinData?> skins)
    {
        for (var i = 0; i < skins.Count; i++)
        {
            if (World.Find($"hero place ({i})") is not { } stand)
                continue;
            var hero = stand.GetOrAddComponent<ModelRenderer>();
            if (skins[i] is { } skin)
                hero.Model = Resources.Load<Model>("models/" + skin.iconName);
            heroes.Add(hero);
        }
    }

    /// <summary>Brings a hero before the camera; the object to turn, if there is one.</summary>
    public SceneObject? Choose(int index)
    {
        if (index < 0 || index >= heroes.Count)
            return null;
        var isFirst = chosen < 0;
        Rest();
        chosen = index;
        var hero = heroes[index];
        if (hero.Play("victory") && hero.Model.Alive()?.Clip("victory") is { } clip)
            victoryEnd = Time.Seconds + clip.Length;
        if (isFirst && Camera.Main is { } camera)
            camera.Object.Position = Place(hero);
        return hero.Object;
    }

    protected override void OnFrame()
    {
        if (chosen < 0)
            return;
        if (victoryEnd >= 0 && Time.Seconds >= victoryEnd)
            Rest();
        if (Camera.Main is { } camera)
            camera.Object.Position = Vector3.Lerp(camera.Object.Position, Place(heroes[chosen]), 1 - MathF.Pow(Glide, Time.RealDelta));
    }

    /// <summary>In a mirrored interface the hero leaves the other side to the panel.</summary>
    private static Vector3 Place(ModelRenderer hero) =>
        hero.Object.Position + (Mirroring.CoverUIByHorizontally ? ViewFrom with { X = -ViewFrom.X } : ViewFrom);

    private void Rest()
    {
        if (chosen >= 0)
            heroes[chosen].Play("idle");
        victoryEnd = -1;
    }
}
