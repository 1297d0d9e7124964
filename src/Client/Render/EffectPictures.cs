/*
 * Renders an effect at several moments and saves the pictures side by side. Save finds the effect
 * in the pack and works out the moments; a flat effect goes to SaveFlat, which puts one copy for
 * each moment on a page and captures a single frame. Other effects are played in a studio by a
 * caster on a target, and time moves on by the difference between one moment and the next, so the
 * moments have to ascend.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>An effect at five moments, played by a hero on somebody who stands in the way.</summary>
internal static class EffectPictures
{
    private const int Width = 320;
    private const int Height = 200;
    private const float Pace = 1 / 2.125f;

    /// <summary>From the beginning of the blow until the effect's, for casters whose clips don't say it.</summary>
    private const float WindUp = 0.42f;

    /// <summary>From the effect's beginning until the blow lands, when nothing has to fly.</summary>
    private const float Contact = 0.03f;

    /// <summary>Who is struck is white for so long.</summary>
    private const float Flash = 0.06f;

    /// <summary>
    /// Parts of the effect's length, for effects that name no moments: one of 2 seconds is seen at
    /// 0.16, 0.44, 0.8, 1.2 and 1.7.
    /// </summary>
    private static readonly float[] Shares = [0.08f, 0.22f, 0.4f, 0.6f, 0.85f];

    /// <param name="pack">The content pack.</param>
    /// <param name="name">Any end of the effect's path, such as "yx_010/skill1".</param>
    /// <param name="file">The strip.</param>
    public static void Save(string pack, string name, string file)
    {
        var index = new PackIndex(pack);
        Resources.Use(index);
        // The slash in front makes the match begin at a whole part of the path: "skill1" doesn't
        // find "myskill1". Of several matches the first in the index is taken, so a short name may
        // need its folder before it.
        var path = index.Paths.FirstOrDefault(p => ("/" + p).EndsWith("/" + Resources.KeyOf(name), StringComparison.Ordinal)
                && ("/" + p).Contains("/effect/", StringComparison.Ordinal))
            ?? throw new FileNotFoundException($"No path of an effect ends with \"{name}\"");
        var effect = Resources.Load<Effect>(path) ?? throw new FileNotFoundException($"\"{path}\" is no effect");
        // A layer that lands counts as long as the flight, if there is one, and the others until
        // their end. The longest decides, so the effect needs at least one layer.
        var length = effect.Layers.Max(layer => layer.Lands && effect.Flight > 0 ? effect.Flight : layer.End);
        var moments = effect.Moments.Length > 0 ? effect.Moments : [.. Shares.Select(share => share * length)];

        if (effect.IsFlat)
        {
            SaveFlat(path, moments, file);
            return;
        }

        using var studio = new Studio(pack, Width, Height);
        // Reach is scaled by Pace and shared by both sides: 4.25 becomes 2, and the two stand at x
        // = -1 and x = 1.
        var far = effect.Reach * Pace;
        var widest = effect.Layers.Where(l => l.Kind is EffectKind.Ring or EffectKind.Disc)
            .Select(l => l.Curve(EffectKey.Size, 1, [1]) * l.Grow).DefaultIfEmpty(1).Max();
        // Wide rings and discs push the camera back, within limits. Without any, widest is 1 and
        // the clamp gives about 6.5; from a width of 5.06 on it stays at about 13.
        var away = 12.6f * Pace * Math.Clamp(widest / 2.3f, 1.1f, 2.2f);
        var view = new Viewpoint(new Vector3(0, 0.75f * Pace, 0), 0, 45, away, 15.4f);
        studio.Begin(studio.Place("duel"), view, 4);
        var owner = path.Split('/').FirstOrDefault(part => studio.Paths.Contains("models/" + part)) ?? "mage";
        var caster = studio.Stand(studio.Unit(owner), "", 0, new Vector3(-far / 2, 0.02f, 0), 90);
        var target = studio.Stand(studio.Unit("sporeling"), "", 0, new Vector3(far / 2, 0.02f, 0), -90);
        var act = studio.Unit(owner).Clip(path.Split('/')[^1]) ?? studio.Unit(owner).Clip("attack");
        var cast = act?.Moments.FirstOrDefault(moment => moment.Deed == PoseDeed.Cast).Time ?? 0;
        caster.Play(act?.Name ?? "attack");
        // The clip runs until its cast before the effect begins; this picture is dropped. A clip
        // without a cast moment gives 0, and then WindUp is used.
        studio.TakeAfter(cast > 0 ? cast : WindUp);
        studio.Play(Resources.Load<SceneObject>(path)!, caster, target);

        // Whoever is struck answers.
        var (hit, contact) = (index.Paths.Contains(path + "_hit") ? Resources.Load<SceneObject>(path + "_hit") : null,
            MathF.Max(effect.Flight, Contact));
        var parts = new List<Pixels>();
        var last = 0f;
        foreach (var moment in moments)
        {
            // Time stops at the contact on its way to the picture. With contact at 0.3 and moments
            // 0.2 and 0.5, the hit begins 0.1 after the first picture and is 0.2 old in the
            // second. Setting hit to null keeps it from playing again.
            if (hit != null && moment >= contact)
            {
                studio.TakeAfter(contact - last);
                studio.Play(hit, caster, target);
                (hit, last) = (null, contact);
            }

            target.Flash = moment >= contact && moment < contact + Flash ? new Colour(1, 1, 1, 0.5f) : Colour.Clear;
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
            // Spreads the cells evenly around the middle: five of them lie at -2, -1, 0, 1 and 2
            // times the distance.
            cell.Object.LocalPosition = new Vector3((i - (moments.Length - 1) / 2f) * apart, 0, 0);
            cell.Resize(apart / 3.2f, apart / 3.2f);
            Resources.Load<SceneObject>(path)!.Copy(cell.Object).GetComponent<EffectView>()!.Advance(moments[i]);
        }

        window.Begin();
        host.Frame();
        var (width, height, rgba) = window.Capture();
        window.End();
        // Only a band from the middle is kept, as high as one cell's share of the width. At 1280
        // by 720 with five moments that is 256 rows from row 232 on, at four bytes a pixel.
        var high = width / moments.Length;
        new Pixels(width, high, rgba.AsSpan((height - high) / 2 * width * 4, width * high * 4).ToArray()).Save(file);
    }
}
