using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// Draws units and places into textures for the interface: with a light of its own, never that of the scene behind.
/// </summary>
public sealed class TexturePainter : IDisposable
{
    /// <summary>New pictures a frame: a page full of heroes fills within a moment, without a jolt.</summary>
    private const int MostPictures = 3;

    private static readonly List<Lamp> NoLamps = [];

    private readonly List<DrawItem> items = [];
    private WorldRenderer? world;
    private RenderTexture? canvas;
    private EffectRenderer? effects;
    private PicturePasses? passes;
    private ResourceLoad<Place>? reading;
    private int left;

    /// <summary>Not all pictures that are shown could be made in the last frame.</summary>
    public bool IsBehind => left < 0 || reading is { IsDone: false };

    internal void BeginFrame() => left = MostPictures;

    /// <summary>
    /// Whether one more picture may be made in this frame. The place behind a unit is read beside the game first.
    /// </summary>
    internal bool TakeTurn(UnitShot next)
    {
        if (reading is { IsDone: false })
            return false;
        if (next.Place.Length > 0 && !Resources.IsLoaded<Place>("places/" + next.Place))
        {
            reading = Resources.LoadLater<Place>("places/" + next.Place);
            return false;
        }

        return left-- > 0;
    }

    /// <summary>Draws things into a texture, seen by their own light.</summary>
    internal void Draw(View view, RenderTexture into, LightSetup light, List<DrawItem> shown) =>
        (world ??= new WorldRenderer()).Draw(view, new PictureArea(0, 0, into.Width, into.Height, into), light, NoLamps, shown);

    /// <summary>Draws effects alone, on nothing.</summary>
    internal void Draw<T>(View view, RenderTexture into, List<T> players) where T : IPlaysEffect
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(into.Buffer);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        var area = new PictureArea(0, 0, into.Width, into.Height, into);
        (effects ??= new EffectRenderer()).Draw(view, area, LightSetup.Portrait, players);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>
    /// Puts a picture of a unit into its place. It is drawn larger and then shrunk: edges become smooth. Whole scenes would take
    /// too long for that and are smoothed as the game's own.
    /// </summary>
    internal void Take(UnitShot shot, RenderTexture into)
    {
        var smoothing = shot.Width <= 400 ? 4 : shot.Place.Length > 0 ? 1 : 2;
        var (width, height) = (shot.Width * smoothing, shot.Height * smoothing);
        if (canvas == null || canvas.Width != width || canvas.Height != height)
        {
            canvas.Alive()?.Free();
            canvas = new RenderTexture(width, height);
        }

        if (shot.Place.Length > 0 && Resources.Load<Place>("places/" + shot.Place) is { } place)
        {
            foreach (var mesh in place.Meshes)
                items.Add(new DrawItem(mesh));
            var view = shot.ViewOf(place);
            if (shot.Kind == ShotKind.AtHome && Resources.Load<Model>("models/" + shot.Unit) is { } host)
            {
                items.Add(new DrawItem(host));
                view = shot.ViewOf(place, host, items[^1]);
            }

            if (shot.Kind is ShotKind.Photo or ShotKind.Room)
            {
                var company = CompanyOf(shot);
                view = shot.ViewOf(place, company);
                items.AddRange(company.Select(static c => c.Item));
            }

            (world ??= new WorldRenderer()).Draw(view, new PictureArea(0, 0, canvas.Width, canvas.Height, canvas), place.Light,
                [.. place.Lamps], items);
            items.Clear();
        }

        if (shot.Kind == ShotKind.Company)
        {
            var company = CompanyOf(shot);
            var view = shot.ViewOf(company);
            items.AddRange(company.Select(static c => c.Item));
            Draw(view, canvas, LightSetup.Portrait, items);
            items.Clear();
        }
        else if (shot.Unit.Length > 0 && shot.Kind is not (ShotKind.AtHome or ShotKind.Photo or ShotKind.Room)
            && Resources.Load<Model>("models/" + shot.Unit) is { } unit)
        {
            var item = new DrawItem(unit);
            var view = shot.ViewOf(unit, item);
            items.Add(item);
            Draw(view, canvas, LightSetup.Portrait, items);
            items.Clear();
        }

        passes ??= new PicturePasses();
        if (smoothing == 1)
            passes.Smooth(canvas, into, shot.X, shot.Y);
        else
            passes.Shrink(canvas, smoothing, into, shot.X, shot.Y);
        if (shot.Kind is ShotKind.Room or ShotKind.Far)
            passes.Soften(canvas, into, shot.Kind == ShotKind.Far ? UnitShot.NoFocus : UnitShot.Focus);
    }

    private static (Model Unit, DrawItem Item)[] CompanyOf(UnitShot shot) =>
        [.. shot.Unit.Split('+', StringSplitOptions.RemoveEmptyEntries)
            .Select(static name => (Name: name, Model: Resources.Load<Model>("models/" + name))).Where(static one => one.Model != null)
            .Select(one => (one.Model!, Dressed(one.Model!, shot.Gear?.GetValueOrDefault(one.Name) ?? (0, []))))];

    private static DrawItem Dressed(Model model, (int Weapon, int[]? Worn) gear)
    {
        var item = new DrawItem(model) { Trim = model.KindFace ?? model.Trim(gear.Weapon) }; // whoever stands beside others has made peace
        item.Dress(model, gear.Worn ?? []);
        return item;
    }

    public void Dispose()
    {
        world?.Dispose();
        effects?.Free();
        passes?.Free();
        canvas.Alive()?.Free();
        (world, effects, passes, canvas) = (null, null, null, null);
    }
}
