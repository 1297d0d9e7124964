using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How suddenly the picture sets off, stops or grows while somebody steers: by how much further, as a share of its height, the ground at the hero's feet goes through it within a tenth of a second than in the tenth before.
/// A cut doesn't count. Asked in each picture; the times are those in the names of a film's pictures.
/// </summary>
internal sealed class HeaveCount
{
    /// <summary>So many pictures are a tenth of a second.</summary>
    private const int Tenth = 3;

    /// <summary>From this share on one sees it heave; what follows so soon belongs to it.</summary>
    private const float Felt = 0.05f, OneHeave = 0.7f;

    /// <summary>An eye that goes so far at once shows another picture.</summary>
    private const float Cut = 2;

    /// <summary>Below this the hero is under the buttons, and beyond these edges out of the picture.</summary>
    private const float Low = 0.2f, Edge = 0.03f;

    /// <summary>Of whom less than this is in the picture is cut off by its edge.</summary>
    private const float Whole = 0.7f;

    private const float Middle = 0.5f;

    /// <summary>Whose middle is lower than this is half under the buttons, or under his own bar.</summary>
    private const float Strip = 0.15f;

    /// <summary>Whose eyes are this near to an edge has an arm or a hat beyond it, or beside the signs there.</summary>
    private const float Rim = 0.16f;
    private const int Told = 6;

    private readonly List<(Vector2 Way, float Size)> steps = [];
    private readonly List<(float At, float Much, string What)> heaves = [];
    private readonly Dictionary<string, float> hidden = [];
    private Vector3 eye, ground;
    private Vector2 seen;
    private float size, seconds, guests, low, lost, lowestAt, lowest = 1;

    /// <summary>A picture has passed.</summary>
    public void Look()
    {
        if (Camera.Main is not { } camera || SceneBaseManager.instance.Alive() is not { isFinish: false } || CharacterManager.playerCS.Alive() is not { isDie: false } hero || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang || !CharacterManager.IsSteered)
        {
            steps.Clear();
            size = 0;
            return;
        }

        var isCut = size == 0 || ThirdCamera.instance.Alive() is { IsCut: true } || Vector3.Distance(camera.Object.Position, eye) > Cut;
        if (isCut)
            steps.Clear();
        else
            steps.Add((Seen(ground) - seen, MathF.Log(PaceAt(ground) / size)));
        (eye, ground) = (camera.Object.Position, FootOf(hero));
        (seen, size) = (Seen(ground), PaceAt(ground));
        Note(camera, hero);
        if (steps.Count < 2 * Tenth)
            return;
        if (steps.Count > 2 * Tenth)
            steps.RemoveAt(0);
        var (first, then) = (Sum(0), Sum(Tenth));
        var (moved, grown) = ((then.Way - first.Way).Length(), MathF.Abs(then.Size - first.Size));
        if (Math.Max(moved, grown) is var much && much > Felt)
        {
            var what = (grown > moved ? "grows" : "heaves") + " in " + (GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Does ?? "waves") + (hero.mCurSkillStatus == SkillStatus.skill4 ? ", great skill" : "");
            if (heaves.Count > 0 && heaves[^1] is var last && Time.RealSeconds < last.At + OneHeave)
                heaves[^1] = last.Much > much ? last : (last.At, much, what);
            else
                heaves.Add((Time.RealSeconds, much, what));
        }

        Vector2 Seen(Vector3 place) => camera.ToViewport(place) is var at ? new Vector2(at.X * Input.ScreenWidth / Input.ScreenHeight, at.Y) : default;

        // How large a pace is there.
        float PaceAt(Vector3 place) => (Seen(place + Maths.RightOf(ThirdCamera.Into)) - Seen(place)).Length();

        (Vector2 Way, float Size) Sum(int from) => steps.Skip(from).Take(Tenth).Aggregate((Way: Vector2.Zero, Size: 0f), static (sum, step) => (sum.Way + step.Way, sum.Size + step.Size));
    }

    /// <summary>Where the hero is, and for how long a part of them or of a guest isn't in the free part of the picture.</summary>
    private void Note(Camera camera, CharacterState hero)
    {
        var at = camera.ToViewport(FootOf(hero));
        seconds += Time.RealDelta;
        if (at.Y < lowest)
            (lowest, lowestAt) = (at.Y, Time.RealSeconds);
        if (at.Y < Low)
            low += Time.RealDelta;
        if (at.X is < Edge or > 1 - Edge || at.Y is < 0 or > 1 - Edge)
            lost += Time.RealDelta;
        var deed = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Does ?? "waves";
        Judge("hero", FootOf(hero) + Vector3.UnitY * (ThirdCamera.HeightOf(hero.Object) / 2));
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest || guest.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body)
            return;
        guests += Time.RealDelta;
        Judge("face", body.Eyes.At);
        if (camera.ToViewport(body.Eyes.At) is var eyes && (eyes.X is < Rim or > 1 - Rim || eyes.Y is < Rim or > 1 - Rim))
            Count("rim");
        var (least, most, _) = CrowdCount.BoxOf(guest, camera);
        var seen = Vector2.Clamp(most, Vector2.Zero, Vector2.One) - Vector2.Clamp(least, Vector2.Zero, Vector2.One);
        if (seen.X * seen.Y < (most.X - least.X) * (most.Y - least.Y) * Whole)
            Count("cut");
        if (guest.GetComponent<Boss_AI>().Alive() is { LandsAt: { } end } && camera.ToViewport(end + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) / 2)).Y < Strip)
            Count("end under buttons");
        else if ((least.Y + most.Y) / 2 < Strip)
            Count("middle under buttons");

        void Judge(string who, Vector3 place)
        {
            if (camera.ToViewport(place) is var there && !SightCount.IsFree(new(there.X, there.Y)))
                Count(who + (there.X is < 0 or > 1 || there.Y is < 0 or > 1 ? " out" : there.Y > Middle ? " under the corners" : " under buttons"));
        }

        void Count(string what) => hidden[$"{what} in {deed}"] = hidden.GetValueOrDefault($"{what} in {deed}") + Time.RealDelta;
    }

    /// <summary>Where one sees them: who is put elsewhere leaps there.</summary>
    private static Vector3 FootOf(CharacterState hero) => hero.Object.Position + (hero.GetComponent<ModelRenderer>()?.Beside ?? Vector3.Zero);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"the picture heaves {heaves.Count} times in {seconds:0} s{string.Concat(heaves.OrderByDescending(static one => one.Much).Take(Told).Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Much:P0} {one.What} at {one.At * 100:000000})")))}; the hero in its lower fifth {low:0.0} s, at least at {lowest:P0} ({lowestAt * 100:000000}), out of it {lost:0.0} s; not free: the hero {Hidden("hero"):0.0} s, in {guests:0} s a guest's face {Hidden("face"):0.0} s, at the rim {Hidden("rim"):0.0} s, a third of him outside {Hidden("cut"):0.0} s, his middle under the buttons {Hidden("middle"):0.0} s, or where he comes down {Hidden("end"):0.0} s{string.Concat(hidden.OrderByDescending(static one => one.Value).Take(Told).Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key} {one.Value:0.0})")))}");

    private float Hidden(string who) => hidden.Where(one => one.Key.StartsWith(who, StringComparison.Ordinal)).Sum(static one => one.Value);
}
