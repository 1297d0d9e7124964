using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The heroes who can be chosen first, side by side in their scene. The camera goes over to the one that is chosen, who is
/// glad about it, and shows what they can do.
/// </summary>
public sealed class HeroStands : Component
{
    /// <summary>Where the camera stands, seen from a hero.</summary>
    private static readonly Vector3 ViewFrom = new(0.25f, 0.6f, -2.2f);
    private const float BesideTitle = -0.65f;

    /// <summary>Share of the way that is left after each second.</summary>
    private const float Glide = 0.004f;

    /// <summary>What a skill leaves behind is seen so long once the hero stands still.</summary>
    private const float Afterglow = 1.2f;

    private const string Effects = "Effect/Prefabs/Heros/";

    private readonly List<ModelRenderer> heroes = [];
    private int chosen = -1;
    private float rests = -1, casts = -1, fades = -1;
    private string spell = "";
    private SceneObject? seen;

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
        Clear();
        chosen = index;
        var hero = heroes[index];
        Move("victory");
        if (isFirst && Camera.Main is { } camera)
            camera.Object.Position = Place(hero);
        return hero.Object;
    }

    /// <summary>The hero before the camera shows one of their skills, as bright as in a fight.</summary>
    public void Cast(int number)
    {
        if (chosen < 0)
            return;
        Clear();
        if (Move("skill" + number) is not { } clip)
            return;
        var moment = clip.Moments.FirstOrDefault(static moment => moment.Deed == PoseDeed.Cast);
        (spell, casts, fades) = ("skill" + number, Time.Seconds + moment.Time, rests + Afterglow);
    }

    protected override void OnFrame()
    {
        if (chosen < 0)
            return;
        if (casts >= 0 && Time.Seconds >= casts)
            Release();
        if (rests >= 0 && Time.Seconds >= rests)
            Rest();
        if (fades >= 0 && Time.Seconds >= fades)
            Clear();
        if (Camera.Main is { } camera)
            camera.Object.Position = Vector3.Lerp(camera.Object.Position, Place(heroes[chosen]),
                1 - MathF.Pow(Glide, Time.RealDelta));
    }

    /// <summary>Behind the title nobody goes on with their skill, and the hero stands beside it.</summary>
    protected override void OnDisabled()
    {
        if (chosen < 0 || heroes[chosen] == null)
            return;
        Rest();
        Clear();
        if (Camera.Main is { } camera)
            camera.Object.Position = heroes[chosen].Object.Position + ViewFrom with { X = BesideTitle };
    }

    /// <summary>In a mirrored interface the hero leaves the other side to the panel.</summary>
    private static Vector3 Place(ModelRenderer hero) =>
        hero.Object.Position + (Mirroring.CoverUIByHorizontally ? ViewFrom with { X = -ViewFrom.X } : ViewFrom);

    private PoseClip? Move(string name)
    {
        var hero = heroes[chosen];
        if (!hero.Play(name) || hero.Model.Alive()?.Clip(name) is not { } clip)
            return null;
        rests = Time.Seconds + clip.Length;
        return clip;
    }

    /// <summary>The hand is where the skill leaves it.</summary>
    private void Release()
    {
        casts = -1;
        var hero = heroes[chosen];
        if (Resources.Load<SceneObject>($"{Effects}{hero.Model.Alive()?.Name}/{spell}") is { } effect)
            seen = effect.Copy(hero.Object);
    }

    private void Rest()
    {
        if (chosen >= 0)
            heroes[chosen].Play("idle");
        rests = -1;
    }

    private void Clear()
    {
        if (seen != null)
            seen.Destroy();
        (casts, fades, seen) = (-1, -1, null);
    }
}
