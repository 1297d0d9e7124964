using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How well one sees who speaks, line by line, in town and in fights: their eyes and mouth, in the picture and free, turned to the player, large enough, with nothing large before them and nobody in anybody.</summary>
/// <param name="picture">Keeps a picture of each line under a name; null where there are none.</param>
internal sealed class TalkCount(Func<string, bool>? picture)
{
    private const float Period = 0.2f;

    /// <summary>Words lie below this height of the picture, and so much room there is at its other edges.</summary>
    private const float Words = 0.235f, Edge = 0.02f;

    /// <summary>A face that is turned further away is an ear, one that is smaller nobody reads, and this share of the picture may lie in the shadow of something before the speaker.</summary>
    private const float Ear = 55, Small = 0.09f, Front = 0.04f, Largest = 5;

    /// <summary>So long after it has begun a line's picture is taken, while hands still speak.</summary>
    private const float Telling = 2.2f;

    /// <summary>What is nearer than this share of the way to the speaker stands before them.</summary>
    private const float Before = 0.85f;

    /// <summary>Over so many places across and up the picture one tells what lies before the speaker.</summary>
    private const int Across = 16, Up = 9;

    private readonly List<Line> lines = [];
    private readonly List<ModelRenderer> near = [];
    private float lookedAt;

    private sealed class Line(string name, string where, string text, float since)
    {
        public readonly Dictionary<string, int> Faults = [];
        public readonly string Name = name, Where = where, Text = text;
        public readonly float Since = since;
        public int Looks, Bad;
        public float Turned, Height;
        public bool IsTaken;

        /// <summary>For how much of it one doesn't see what one should.</summary>
        public float Share => Looks == 0 ? 0 : (float)Bad / Looks;
    }

    public void Look()
    {
        if (Said() is not { } talk || Camera.Main is not { } camera)
            return;
        var text = talk.playerContont.Text.ReplaceLineEndings(" ");
        if (lines.Count == 0 || lines[^1].Text != text)
        {
            lines.Add(new Line(talk.playerName.Text, SceneBaseManager.instance.Alive() != null ? $"{GameLibrary.dungeonId}" : "town", text, Time.RealSeconds));
            lookedAt = 0;
        }

        var line = lines[^1];
        if (!line.IsTaken && Time.RealSeconds - line.Since > Telling)
        {
            line.IsTaken = true;
            picture?.Invoke($"{lines.Count:000}");
        }

        if (ThirdCamera.IsAwayFromPeople || Time.RealSeconds - lookedAt < Period || TalkView.Speaking is not { } speaker)
            return;
        lookedAt = Time.RealSeconds;
        line.Looks++;
        var faults = Judge(speaker, camera, line).Distinct().ToList();
        line.Bad += faults.Count > 0 ? 1 : 0;
        foreach (var fault in faults)
            line.Faults[fault] = line.Faults.GetValueOrDefault(fault) + 1;
    }

    private IEnumerable<string> Judge(ModelRenderer speaker, Camera camera, Line line)
    {
        var (eye, face) = (camera.Object.Position, speaker.Looks);
        var (at, way) = speaker.Eyes;
        var away = MathF.Acos(Math.Clamp(Vector3.Dot(way, Vector3.Normalize(eye - at)), -1, 1)) / Maths.Radians;
        var head = speaker.HeadShape.Select(camera.ToViewport).ToList();
        var height = head.Count == 0 ? 0 : head.Max(static place => place.Y) - head.Min(static place => place.Y);
        (line.Turned, line.Height) = (line.Turned + away, line.Height + height);
        if (speaker.Presence < 1)
            yield return "not there";
        if (away > Ear)
            yield return "turned away";
        if (height < Small)
            yield return "small";
        if (face.Any(place => camera.ToViewport(place) is not { X: > Edge and < 1 - Edge, Y: > Words and < 1 - Edge, Z: > 0 }))
            yield return "outside";
        ModelRenderer.FindNear(eye, Vector3.Distance(eye, speaker.Foot) + Largest, near);
        near.RemoveAll(static body => !body.IsActiveAndEnabled || body.Presence < 0.5f || body.Tint.A < 0.5f);
        var free = face.ToList();
        foreach (var body in near)
        {
            var before = free.Count;
            if (body != speaker)
                body.Hide(free, eye);
            if (free.Count < before)
                yield return $"hidden by {NameOf(body)}";
        }

        if (speaker.HidesOwnEyes(eye) > 0)
            yield return "eyes hidden by themselves";
        var deep = camera.ToScreen(at).Z;
        var all = Enumerable.Range(0, Across * Up).Select(i => camera.ToWorld(new Vector3((i % Across + 0.5f) / Across * Input.ScreenWidth, (Words + (1 - Words) * (i / Across + 0.5f) / Up) * Input.ScreenHeight, deep * Before))).ToList();
        foreach (var body in near)
        {
            var before = all.Count;
            if (body != speaker)
                body.Hide(all, eye);
            if (before - all.Count > Across * Up * Front)
                yield return $"{NameOf(body)} before them";
        }

        foreach (var pair in BodyCount.InEachOther(near.FindAll(body => BattleUtil.IsInView(body.Foot + Vector3.UnitY * 0.5f)), speaker.Foot.Y))
            yield return pair;
    }

    private static string NameOf(ModelRenderer body) => body.Object.Tag == "Player" ? "hero" : body.Model.Alive()?.Name ?? body.Object.Name;

    private static TalkView? Said() => (Control.GetUIObject(UIPanelID.UIFubenTaskDialogue) ?? Control.GetUIObject(UIPanelID.UIDialogue)).Alive() is { ActiveInTree: true } panel ? panel.GetComponent<TalkView>().Alive() : null;

    /// <summary>The worst line first; behind it for how much of it each fault was there.</summary>
    public override string ToString()
    {
        var seen = lines.Index().Where(static one => one.Item.Looks > 0).OrderByDescending(static one => one.Item.Share).ToList();
        return string.Join('\n', seen.Select(static one => $"{one.Item.Share,4:P0} {one.Index + 1:000} {one.Item.Where,-4} turned {one.Item.Turned / one.Item.Looks,3:0}, head {one.Item.Height / one.Item.Looks,4:P0}  {one.Item.Name}: {one.Item.Text}"
                + (one.Item.Faults.Count == 0 ? "" : $"\n       {string.Join(", ", one.Item.Faults.OrderByDescending(static fault => fault.Value).Select(fault => $"{fault.Key} {(float)fault.Value / one.Item.Looks:P0}"))}")))
            + $"\n{seen.Count} lines, {seen.Count(static one => one.Item.Share > 0.15f)} of them badly seen; {lines.Count(static line => line.Looks == 0)} spoken by a voice";
    }
}
