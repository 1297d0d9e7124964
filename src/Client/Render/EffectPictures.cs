using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>An effect at five moments, played by a hero on somebody who stands in the way.</summary>
internal static class EffectPictures
{
    private const int Width = 320;
    private const int Height = 200;
    private const float Pace = 1 / 2.125f;

    /// <summary>From the beginning of the blow until it lands.</summary>
    private const float WindUp = 0.42f;

    private static readonly float[] Shares = [0.08f, 0.22f, 0.4f, 0.6f, 0.85f];

    /// <param name="pack">The content pack.</param>
    /// <param name="name">Any end of the effect's path, such as "yx_010/skill1".</param>
    /// <param name="file">The strip.</param>
    public static void Save(string pack, string name, string file)
    {
        var index = new PackIndex(pack);
        Resources.Use(index);
        var path = index.Paths.FirstOrDefault(p => ("/" + p).EndsWith("/" + Resources.KeyOf(name), StringComparison.Ordinal)
                && ("/" + p).Contains("/effect/", StringComparison.Ordinal))
            ?? throw new FileNotFoundException($"No path of an effect ends with \"{name}\"");
        var effect = Resources.Load<Effect>(path) ?? throw new FileNotFoundException($"\"{path}\" is no effect");
        var length = effect.Layers.Max(layer => layer.Lands && effect.Flight > 0 ? effect.Flight : layer.End);
        var moments = effect.Moments.Length > 0 ? effect.Moments : [.. Shares.Select(share => share * length)];

        if (effect.IsFlat)
        {
            SaveFlat(path, moments, file);
            return;
        }

        using var studio = new Studio(pack, Width, Height);
        var far = effect.Reach * Pace;
        var widest = effect.Layers.Where(l => l.Kind is EffectKind.Ring or EffectKind.Disc)
            .Select(l => l.Curve(EffectKey.Size, 1, [1]) * l.Grow).DefaultIfEmpty(1).Max();
        var away = 12.6f * Pace * Math.Clamp(widest / 2.3f, 1.1f, 2.2f);
        var view = new Viewpoint(new Vector3(0, 0.75f * Pace, 0), 0, 45, away, 15.4f);
        studio.Begin(studio.Place("duel"), view, 4);
        var owner = path.Split('/').FirstOrDefault(part => studio.Paths.Contains("models/" + part)) ?? "mage";
        var caster = studio.Stand(studio.Unit(owner), "", 0, new Vector3(-far / 2, 0.02f, 0), 90);
        var target = studio.Stand(studio.Unit("sporeling"), "", 0, new Vector3(far / 2, 0.02f, 0), -90);
        caster.Play("attack");
        studio.TakeAfter(WindUp);
        studio.Play(Resources.Load<SceneObject>(path)!, caster, target);

        var parts = new List<Pixels>();
        var last = 0f;
        foreach (var moment in moments)
        {
            parts.Add(studio.TakeAfter(moment - last));
            last = moment;
        }

        Pixels.Strip(parts).Save(file);
    }

    /// <summary>On a page, around the cell of a reward.</summary>
    private static void SaveFlat(string path, float[] moments, string file)
    {
        using var window = new Window("Silver Harbour", visible: false);
        using var host = new Host(new HostOptions(), new WidgetRenderer());
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        for (var i = 0; i < moments.Length; i++)
        {
            var cell = new SceneObject("Cell", page).AddComponent<Sprite>();
            (cell.Atlas, cell.SpriteName) = (Resources.Load<Atlas>("Atlas/cells"), "cell-blue");
            var apart = Window.DesignWidth / (float)moments.Length;
            cell.Object.LocalPosition = new Vector3((i - (moments.Length - 1) / 2f) * apart, 0, 0);
            cell.Resize(apart / 3.2f, apart / 3.2f);
            Resources.Load<SceneObject>(path)!.Copy(cell.Object).GetComponent<EffectView>()!.Advance(moments[i]);
        }

        window.Begin();
        host.Frame();
        var (width, height, rgba) = window.Capture();
        window.End();
        var high = width / moments.Length;
        new Pixels(width, high, rgba.AsSpan((height - high) / 2 * width * 4, width * high * 4).ToArray()).Save(file);
    }
}
