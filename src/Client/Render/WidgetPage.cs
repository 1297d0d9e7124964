/*
 * Lays out a fixed test page of 1280 by 720 on which widget features can be judged by eye. Build
 * makes the root panel and calls one method per section, and these place their widgets through the
 * helpers Sprite, Label and Heading, which end in Add. Positions are given from the upper left
 * corner, and Place converts them. The fields page and depth say where the next widget goes and
 * how high it lies, so sections that open a panel of their own must put both back afterwards.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>One page that shows what widgets can do: every kind of sprite, clipping, and text in all languages.</summary>
internal static class WidgetPage
{
    private static readonly Colour Ivory = Colour.FromBytes(0xFF, 0xF6, 0xE0);
    private static readonly Colour Mist = Colour.FromBytes(0xAE, 0xBD, 0xEB);
    private static readonly Colour Gold = Colour.FromBytes(0xF0, 0xC8, 0x78);
    private static readonly Colour Deep = Colour.FromBytes(0x1B, 0x28, 0x5C);

    /// <summary>
    /// The parent of whatever Add makes next. Build has to set it before any helper is called.
    /// </summary>
    private static SceneObject page = null!;
    /// <summary>
    /// Counts up with each widget, so a later one gets a higher depth than those before it in the
    /// same panel: draw backgrounds first.
    /// </summary>
    private static int depth;

    public static void Build()
    {
        page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>().Depth = 1;
        // The field is static and would otherwise go on from an earlier build. The background that
        // follows thus gets depth 0.
        depth = 0;
        Sprite("frames/white", 0, 0, 1280, 720).Colour = Deep;
        Sprites();
        Icons();
        Fills();
        Clipping();
        Texts();
        Mirrored();
    }

    private static void Sprites()
    {
        Heading("Sliced, plain, grey, flipped", 16, 12);
        Sprite("frames/window", 16, 44, 176, 120);
        Sprite("frames/panel", 200, 44, 120, 56);
        Sprite("frames/row-selected", 200, 108, 120, 56);
        var x = 16f;
        foreach (var kind in new[] { "primary", "secondary", "danger" })
        {
            Sprite("buttons/button-" + kind, x, 176, 140, 56);
            var colour = kind == "primary" ? Colour.FromBytes(0x4A, 0x1F, 0x08) : Ivory;
            // The helper chose Clamp because a width was given; Overflow is therefore changed on
            // the label it returns.
            Label(kind, x, 186, 140, 22, colour, Face.Strong, TextAlign.Centre).Overflow = Overflow.Height;
            x += 148;
        }

        Sprite("bars/bar-track", 336, 48, 120, 16);
        // The filling is two units in from the track on the left, top and bottom. Its level is
        // shown by its width, 88 of the 116 inside the track, and not by Fill.
        Sprite("bars/bar-health", 338, 50, 88, 12);
        Sprite("icons/arrow", 336, 72, 40, 40);
        Sprite("icons/arrow", 384, 72, 40, 40).FlipX = true;
        Sprite("icons/sword", 336, 120, 40, 40).Grey = true;
        Sprite("icons/sword", 384, 120, 40, 40).FlipY = true;
    }

    private static void Icons()
    {
        Heading("Icons and grades", 480, 12);
        var names = new[] { "coin", "gem", "energy", "helmet", "sword", "shield", "dragon", "map" };
        var grades = new[] { "white", "green+1", "blue+2", "purple+3", "orange+4", "red+1" };
        // Runs over the six grades, so only the first six of the eight names appear in cells. An
        // icon of 44 sits 10 inside its cell of 64, which centres it.
        for (var i = 0; i < grades.Length; i++)
        {
            Sprite("cells/cell-" + grades[i], 480 + i * 72, 48, 64, 64);
            Sprite("icons/" + names[i], 490 + i * 72, 58, 44, 44);
        }

        for (var i = 0; i < names.Length; i++)
            Sprite("icons/" + names[i], 480 + i * 52, 124, 28 + i * 3, 28 + i * 3);
    }

    private static void Fills()
    {
        Heading("Filled, radial, round, tiled", 930, 12);
        for (var i = 0; i < 5; i++)
        {
            // The index is cast to FillFrom, so the five sprites show its values 0 to 4, each
            // filled to 0.6.
            var sprite = Sprite("battle/skill-frost", 930 + i * 68, 48, 60, 60);
            (sprite.Kind, sprite.From, sprite.Fill) = (SpriteKind.Filled, (FillFrom)i, 0.6f);
        }

        // Sprite() sets the kind to Sliced; other kinds have to be assigned after the call, as
        // here and below.
        Sprite("cells/cell-blue", 930, 116, 60, 60).Kind = SpriteKind.Round;
        Sprite("stars/star", 1000, 118, 140, 54).Kind = SpriteKind.Tiled;
        var bar = Sprite("bars/bar-health", 1150, 130, 110, 20);
        (bar.Kind, bar.Fill) = (SpriteKind.Filled, 0.5f);
    }

    private static void Clipping()
    {
        Heading("Clipped: soft, hard, turned", 930, 188);
        foreach (var (clip, x, angle) in new[] { (Clip.Soft, 985f, 0f), (Clip.Hard, 1100f, 0f), (Clip.Soft, 1205f, 20f) })
        {
            // Remembers the outer page and depth, as Add reads both fields. Without putting them
            // back, the next panel would hang inside this one and take over its turn.
            var (outer, outerDepth) = (page, depth);
            page = new SceneObject("Clip", outer) { LocalPosition = Place(x, 282), LocalAngles = new Vector3(0, 0, angle) };
            var panel = page.AddComponent<Panel>();
            (panel.Depth, panel.Clip, panel.Region, panel.Softness) = (5, clip, new Vector4(0, 0, 96, 112), new Vector2(8, 24));
            // The rows are 160 wide, but the panels' middles are only 115 and 105 apart, and the
            // rows reach from 100 above the middle to 106 below. Only clipping keeps neighbours
            // from overlapping.
            for (var i = 0; i < 5; i++)
            {
                // Place subtracts 640 and 360, so adding them here makes the rest an offset from
                // the panel's own middle. The first row's centre comes out at x = 0, y = 81.
                Sprite("frames/row", 640 - 80, 360 - 100 + i * 42, 160, 38);
                Label($"Row {i + 1}", 640 - 40, 360 - 96 + i * 42, 0, 18, Ivory);
            }

            (page, depth) = (outer, outerDepth);
        }
    }

    private static void Texts()
    {
        Heading("Type", 16, 250);
        var great = Label("Victory 56", 16, 270, 0, 56, Ivory, Face.Title);
        great.HasGradient = true;
        (great.GradientTop, great.GradientBottom) = (Colour.FromBytes(0xFF, 0xF8, 0xE2), Colour.FromBytes(0xE9, 0xB4, 0x4F));
        Label("Title 32", 330, 300, 0, 32, Gold, Face.Title);
        Label("Value 20", 450, 312, 0, 20, Ivory, Face.Strong);
        // Marks in square brackets colour, underline, slant or embolden a stretch of the text; [-]
        // ends a colour.
        Label("Text 18 [7BE07A]+64[-] [FF8F82]Not enough[-] [u]under[/u] [i]slanted[/i] [b]strong[/b]", 548, 314, 0, 18, Ivory);
        // Vietnamese, Polish, Chinese and Arabic stand in one string, here in the title face and
        // below in the text face, so a gap in either shows at once.
        Label("Đấu trường anh hùng   Źródło łaski   英雄竞技场   بطل", 16, 350, 0, 24, Ivory, Face.Title);
        Label("Đấu trường   Źródło łaski   英雄竞技场 ▲   ساحة الأبطال", 16, 392, 0, 18, Ivory);

        Heading("Wrapped and aligned", 16, 436);
        var texts = new (string Text, TextAlign Align)[]
        {
            ("The harbour sleeps under a silver moon, and the lighthouse watches for ships from far away.", TextAlign.Left),
            ("海港在银色的月光下沉睡着，灯塔为远方归来的船只守夜，直到天明。", TextAlign.Centre),
            ("Bến cảng ngủ yên dưới ánh trăng bạc, và ngọn hải đăng canh chừng những con tàu.", TextAlign.Right),
            ("Port śpi pod srebrnym księżycem, a latarnia morska wypatruje statków z daleka.", TextAlign.Justified),
            ("ينام الميناء تحت قمر فضي، وتحرس المنارة [F0C878]45 سفينة[-] بعيدة (حتى الفجر).", TextAlign.Right),
        };
        // Boxes of 240 in steps of 250: the fifth ends at 1256, and a sixth would leave the
        // screen. The text is 216 wide, which leaves 12 at either side.
        for (var i = 0; i < texts.Length; i++)
        {
            Sprite("frames/panel", 16 + i * 250, 468, 240, 136);
            var label = Label(texts[i].Text, 28 + i * 250, 478, 216, 18, i % 2 == 0 ? Ivory : Mist, Face.Text, texts[i].Align);
            label.Overflow = Overflow.Height;
        }

        var outlined = Label("Outlined 英雄 بطل", 16, 620, 0, 32, Ivory, Face.Strong);
        outlined.HasOutline = true;
        // Shrinking needs a box to fit into. The helper sets only the width, so the height of 36
        // is given here.
        var small = Label("Shrinks until it fits its box", 330, 626, 150, 26, Gold);
        (small.Overflow, small.Height) = (Overflow.Shrink, 36);
        // Escape is applied to the typed name only, while the green mark around it stays in force.
        // The class is written in full because Label alone means the method below.
        var name = Label($"[7BE07A]{Harbour.Engine.Label.Escape("[FF0000]Rowan[-]")}[-] typed marks", 500, 628, 0, 18, Mist);
        name.Spacing = new Vector2(1, 0);
    }

    /// <summary>A panel turned about the vertical axis, with its text turned back.</summary>
    private static void Mirrored()
    {
        Heading("Mirrored panel", 930, 620);
        var (outer, outerDepth) = (page, depth);
        // Half a turn about the y axis swaps left and right: the flag's centre at x = -64 appears
        // to the right of the middle, and the text at 20 appears to the left.
        page = new SceneObject("Mirrored", outer) { LocalPosition = Place(1150, 672), LocalAngles = new Vector3(0, 180, 0) };
        page.AddComponent<Panel>().Depth = 6;
        Sprite("frames/row", 640 - 100, 360 - 32, 200, 64);
        Sprite("icons/flag", 640 - 88, 360 - 24, 48, 48);
        // The label's own half turn adds up with the panel's to a full one, so it reads normally.
        // The pivot moves to the centre so that the text turns in place instead of swinging about
        // its left edge.
        var back = Label("Turned back", 640 + 20, 360, 0, 18, Ivory);
        (back.Pivot, back.Object.LocalAngles) = (Pivot.Centre, new Vector3(0, 180, 0));
        (page, depth) = (outer, outerDepth);
    }

    private static void Heading(string text, float x, float y) => Label(text, x, y, 0, 18, Gold, Face.Strong);

    /// <summary>
    /// Takes the upper left corner and hands Add the centre. The path is "ATLAS/SPRITE":
    /// "icons/coin" loads "Atlas/icons" and picks "coin" from it. A path without a slash fails on
    /// the second part.
    /// </summary>
    private static Sprite Sprite(string path, float x, float y, float width, float height)
    {
        var sprite = Add<Sprite>(path, x + width / 2, y + height / 2);
        sprite.Resize(width, height);
        sprite.Kind = SpriteKind.Sliced;
        sprite.Atlas = Resources.Load<Atlas>("Atlas/" + path.Split('/')[0]);
        sprite.SpriteName = path.Split('/')[1];
        return sprite;
    }

    private static Label Label(string text, float x, float y, float width, int size, Colour colour,
        Face face = Face.Text, TextAlign align = TextAlign.Left)
    {
        var label = Add<Label>(text, x, y);
        (label.Pivot, label.Width, label.Align, label.Colour) = (Pivot.TopLeft, width, align, colour);
        (label.Face, label.FontSize) = (face, size);
        // A width of 0 means a label without a box, which grows with its text; otherwise the text
        // is held to the width until the caller chooses another Overflow.
        label.Overflow = width > 0 ? Overflow.Clamp : Overflow.Free;
        label.Text = text;
        return label;
    }

    private static T Add<T>(string name, float x, float y) where T : Widget
    {
        var widget = new SceneObject(name, page) { LocalPosition = Place(x, y) }.AddComponent<T>();
        // Takes the current depth and then raises it, so the order of calls is the order of
        // layers.
        widget.Depth = depth++;
        return widget;
    }

    /// <summary>From the upper left corner of the screen to the panel's middle, y upwards.</summary>
    private static Vector3 Place(float x, float y) => new(x - 640, 360 - y, 0);
}
