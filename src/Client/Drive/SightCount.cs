using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>What the picture shows of a steered fight: how large the hero is and where they stand in it, and who of their foes can't be seen.</summary>
internal sealed class SightCount
{
    /// <summary>The edges of what can be seen: above the buttons, and below a boss's name.</summary>
    private const float Buttons = 0.11f, Name = 0.99f;

    /// <summary>Who is within these paces fights with the hero.</summary>
    private const float Near = 5.5f, BossNear = 7.5f;

    /// <summary>Whoever is this near to a guest is at him: both should be large.</summary>
    private const float AtHim = 3;

    /// <summary>The middle half of the picture, and from where on somebody stands at its far edge.</summary>
    private const float Middle = 0.25f, FarEdge = 0.66f;

    /// <summary>A hero's height without hat and hair.</summary>
    private const float Body = 0.8f;

    /// <summary>Of a smaller hero nobody sees how they move.</summary>
    private const float Small = 1 / 6f;

    /// <summary>By so much a size may differ from another, and one doesn't see it.</summary>
    private const float AsLarge = 0.1f;

    /// <summary>A guest's bar lies above this, from side to side.</summary>
    private const float BarLeft = 0.32f, BarRight = 0.69f, Edge = 0.01f;

    /// <summary>Eyes that look past the player by more than this (as a cosine) aren't seen, and a face is lost once that has lasted so many seconds; out of the picture sooner.</summary>
    private const float Away = 0.1f, Long = 0.7f, LongOut = 0.15f;

    /// <summary>What he was about is told from this share of his time on.</summary>
    private const float Worth = 0.02f;

    private readonly EyeCount eye = new();
    private readonly FaceCount face = new();
    private readonly Dictionary<string, float> faults = [], during = [];
    private readonly List<string> stretches = [];
    private (string Fault, float Since) fault = ("", 0);
    private float lookedAt, seconds;
    private readonly List<float> heights = [], guests = [], nearGuests = [], heroes = [];
    private readonly Dictionary<string, int> small = [];

    /// <summary>Second by second, while one fights.</summary>
    private readonly SortedDictionary<int, float> sizes = [];
    private float turnedAway;
    private int looks, struck, targets, unseenTargets, foes, unseenFoes, bosses, cutBosses, aside, farOff, sent, unseenSent;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        eye.Look(scene, hero);
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen)
            return;
        looks++;
        if (!GameLibrary.isBossChuChang)
            sizes.TryAdd((int)Time.Seconds, HeightOf(hero, camera));
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } guest)
            face.Look(guest, hero, camera);
        if (HeightOf(hero, camera) < Small)
        {
            var deed = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Does ?? "waves";
            small[deed] = small.GetValueOrDefault(deed) + 1;
        }

        if (!GameLibrary.isBossChuChang && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && Vector3.Distance(ThirdCamera.FootOf(boss.Object), hero.Object.Position) < BossNear)
        {
            var (low, high, _) = CrowdCount.BoxOf(boss, camera);
            guests.Add(high.Y - low.Y);
            if (BattleUtil.Flat(boss.Object.Position - hero.Object.Position).Length() < AtHim)
            {
                nearGuests.Add(high.Y - low.Y);
                heroes.Add(HeightOf(hero, camera));
            }

            bosses++;
            Judge(boss, camera);
            cutBosses += low.X < 0 || high.X > 1 || low.Y < Buttons || high.Y > Name ? 1 : 0;
        }

        if (hero.mCurSkillStatus is >= SkillStatus.attack1 and < SkillStatus.skill1 && Bodies.Struck is { } it && hero.GetComponent<ModelRenderer>() is { } body)
        {
            struck++;
            turnedAway += Math.Abs(MathF.IEEERemainder(Maths.Bearing(it - body.Foot) - Maths.Bearing(body.Object.Forward) - body.Turned, 360));
        }

        if (hero.attackTarget.Alive() is { isDie: false } target)
        {
            targets++;
            unseenTargets += IsSeen(target, camera) ? 0 : 1;
        }

        foreach (var place in Bodies.SentOff(hero.Object))
        {
            sent++;
            unseenSent += IsInPicture(camera.ToViewport(place)) ? 0 : 1;
        }

        var near = scene.agents.FindAll(unit => unit != null && unit.state != Modestatus.Boss && BattleUtil.IsTargeted(hero, unit, Near));
        if (near.Count == 0)
            return;
        foes += near.Count;
        unseenFoes += near.Count(unit => !IsSeen(unit, camera));
        var (foot, head, _) = CrowdCount.BoxOf(hero, camera);
        var middle = (foot + head) / 2;
        heights.Add(HeightOf(hero, camera));
        aside += middle.X is < Middle or > 1 - Middle || middle.Y is < Middle or > 1 - Middle ? 1 : 0;
        farOff += middle.Y > FarEdge ? 1 : 0;
    }

    /// <summary>What keeps the player from seeing a guest's face, and from when to when.</summary>
    private void Judge(CharacterState boss, Camera camera)
    {
        if (boss.GetComponent<ModelRenderer>() is not { Model: { } model } body)
            return;
        var (eyes, way) = body.Eyes;
        var (at, half) = (camera.ToViewport(eyes), model.Brow * boss.Object.LocalScale.Y);
        var high = camera.ToViewport(eyes + camera.Object.Up * half).Y - at.Y;
        var wide = high * Input.ScreenHeight / Input.ScreenWidth;
        var top = at.X + wide > BarLeft && at.X - wide < BarRight ? Name : 1;
        var now = boss.Invisible && !body.Object.ActiveInTree ? ""
            : at.Y + high > top + Edge ? "above" : at.X - wide < -Edge || at.X + wide > 1 + Edge ? "aside" : at.Y - high < Buttons - Edge ? "below"
            : Vector3.Dot(way, Vector3.Normalize(camera.Object.Position - eyes)) < Away ? "away"
            : Vector2.Abs(FightBubble.Room.Middle - new Vector2(at.X * Input.ScreenWidth, at.Y * Input.ScreenHeight)) * 2 is var off && off.X < FightBubble.Room.Size.X && off.Y < FightBubble.Room.Size.Y ? "words" : "";
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        (lookedAt, seconds) = (Time.Seconds, seconds + passed);
        faults[now] = faults.GetValueOrDefault(now) + passed;
        if (now != "" && $"{now} in {boss.GetComponent<Boss_AI>().Alive()?.Does}" is var deed)
            during[deed] = during.GetValueOrDefault(deed) + passed;
        if (now == fault.Fault)
            return;
        if (fault.Fault != "" && Time.Seconds - fault.Since > (fault.Fault is "above" or "aside" or "below" ? LongOut : Long))
            stretches.Add($"{fault.Fault} {Time.Seconds - fault.Since:0.0} s from {fault.Since * 100:000000} on");
        fault = (now, Time.Seconds);
    }

    public override string ToString()
    {
        heights.Sort();
        var usual = sizes.Values.Order().ElementAtOrDefault(sizes.Count / 2);
        var face = string.Join(", ", faults.Where(static one => one.Key != "").OrderByDescending(static one => one.Value).Select(one => $"{one.Key} {one.Value / seconds:P0}"));
        var deeds = string.Join(", ", during.Where(one => one.Value > seconds * Worth).OrderByDescending(static one => one.Value).Select(one => $"{one.Key} {one.Value / seconds:P0}"));
        return $"{this.face}{eye}; a guest's face lost: {(face == "" ? "never" : face)}{(deeds == "" ? "" : $" ({deeds})")}{(stretches.Count > 0 ? $" ({string.Join(", ", stretches)})" : "")}; whom the hero aims at out of sight or under the buttons: {Of(unseenTargets, targets):P0}, all near foes {Of(unseenFoes, foes):P0}, what the hero has sent off {Of(unseenSent, sent):P0}, a boss or his head {Of(cutBosses, bosses):P1}, he is {guests.DefaultIfEmpty().Average():P0} of its height, less than a fifth {Of(guests.Count(static high => high < 0.2f), guests.Count):P0}; at him he is {nearGuests.DefaultIfEmpty().Average():P0}, the hero {heroes.DefaultIfEmpty().Average():P0}"
            + $"; as they strike the hero looks {turnedAway / Math.Max(struck, 1):0} degrees past whom they strike; the hero's size second by second: {string.Join(" ", sizes.Values.Select(static size => $"{size * 100:0}"))}, not within a tenth of its middle {Of(sizes.Values.Count(size => Math.Abs(size / usual - 1) > AsLarge), sizes.Count):P0}; hero's height in the picture {heights.DefaultIfEmpty().Average():P1}, at least {heights.ElementAtOrDefault(heights.Count / 20):P1}, outside its middle half {Of(aside, heights.Count):P0}, at its far edge {Of(farOff, heights.Count):P0}, under a sixth {Of(small.Values.Sum(), looks):P0}{string.Concat(small.OrderByDescending(static one => one.Value).Take(3).Select(one => $" ({one.Key} {Of(one.Value, looks):P0})"))}";
    }

    internal static float HeightOf(CharacterState hero, Camera camera) =>
        Body / (2 * MathF.Tan(camera.FieldOfView * Maths.Radians / 2) * Vector3.Dot(ThirdCamera.FootOf(hero.Object) - camera.Object.Position, camera.Object.Forward));

    /// <summary>Neither outside the picture nor under buttons, the line that says what to do, or a guest's name.</summary>
    internal static bool IsFree(Vector2 at)
    {
        const float heroesEnd = 0.27f, skillsBegin = 0.63f, line = 0.28f, corner = 0.84f, top = 0.87f, rim = 0.01f;
        var low = at.X is < heroesEnd or > skillsBegin || GameLibrary.bossBlood.Alive()?.Boss.Alive() != null ? Buttons : rim;
        var high = at.X is < line or > corner ? top : 1;
        return at.X is > 0 and < 1 && at.Y > low && at.Y < high;
    }

    /// <summary>Within its edges, and not under a guest's bar.</summary>
    internal static bool IsInPicture(Vector3 at) => at is { X: > 0 and < 1, Y: > 0, Z: > 0 } && at.Y < (at.X is > BarLeft and < BarRight ? Name : 1);

    private static bool IsSeen(CharacterState unit, Camera camera) => camera.ToViewport(ThirdCamera.FootOf(unit.Object)) is { X: >= 0 and <= 1, Y: >= Buttons and <= 1 };

    private static float Of(int some, int all) => (float)some / Math.Max(all, 1);
}
