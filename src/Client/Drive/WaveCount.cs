using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How long each wave of a steered fight lasts, from the first blow until nobody is left, whose blows end it, and what health it leaves the steered hero. Whoever waits at a level's
/// end counts as a wave of one.
/// </summary>
internal sealed class WaveCount
{
    private readonly Dictionary<CharacterState, int> health = [];
    private readonly Dictionary<string, int> done = [];
    private readonly HashSet<CharacterState> struck = [];
    private readonly DullCount dull = new();
    private readonly RoadCount road = new();
    private float begun, last, left, lowest = 1, lookedAt = Time.Seconds;
    private float fromMarks, fromBlows;
    private int marksMet, hurtAt, toppled;
    private CharacterState? steered;
    private int wave;

    private readonly List<int> markedAt = [];
    private float guestMet, guestLeft, jokedAt;
    private readonly List<float> windUps = [];
    private bool isGuestMarking, isWindingUp;
    private Vector3 guestCame;
    private float guestAway;
    private int guestLooks, guestBefore, friendBefore, groundMarked;
    private readonly Dictionary<string, float> slivers = [];
    private int most;
    private readonly VainCount vain = new();
    private float fewSince, atEdge;

    /// <summary>Whose bar looks empty should fall soon.</summary>
    private const float Sliver = 0.055f;

    public List<string> Lines { get; } = [];

    /// <summary>Gets to know who has come.</summary>
    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        left = hero.hpPercent;
        NoteLast(scene);
        if (steered != hero)
        {
            if (steered != null)
                steered.OnDamageBy -= NoteHurt;
            (steered = hero).OnDamageBy += NoteHurt;
            hurtAt = hero.currentHp;
        }

        hurtAt = Math.Max(hurtAt, hero.currentHp);
        lowest = Math.Min(lowest, left);
        dull.Look(scene, hero);
        road.Look(scene, hero);
        var passed = Time.Seconds - lookedAt;
        lookedAt = Time.Seconds;
        foreach (var unit in scene.agents)
        {
            if (unit.groupIndex == hero.groupIndex || unit.isDie)
                continue;
            if (health.TryAdd(unit, unit.currentHp))
                unit.OnDamageBy += Note;
        }

        var guest = scene.agents.Find(unit => unit.groupIndex != hero.groupIndex && !unit.isDie && BattleUtil.IsBoss(unit.CharData));
        var isMarking = guest != null && EffectBossWarn.Shown.Any(mark => mark.IsBy(guest));
        if (isMarking && !isGuestMarking)
            markedAt.Add((int)(100 * guest!.hpPercent));
        isGuestMarking = isMarking;
        vain.Look(scene);
        if (guest != null && guest.hpPercent < Sliver && guest.GetComponent<Boss_AI>().Alive() is { } mind)
            slivers[mind.Does] = slivers.GetValueOrDefault(mind.Does) + passed;
        if (guest?.GetComponent<Boss_AI>().Alive() is { HasShownAll: false })
            jokedAt = Time.Seconds;
        if (guest != null)
            NotePlaces(scene, hero, guest, isMarking);
        var windsUp = guest != null && guest.IsWindingUp;
        if (isWindingUp && !windsUp)
            windUps.Add(left);
        isWindingUp = windsUp;
    }

    /// <summary>How long one is after the last two of a wave, and how much of that somebody of them stands at an edge or among rocks.</summary>
    private void NoteLast(SceneBaseManager scene)
    {
        const float edge = 0.8f;
        const int few = 2, ways = 8;
        var up = scene.enemy.FindAll(static foe => foe is { isDie: false, state: Modestatus.Monster });
        most = Math.Max(most, up.Count);
        if (up.Count is 0 or > few || most <= few || guestLooks > 0)
            return;
        if (fewSince == 0)
            fewSince = Time.Seconds;
        if (up.Exists(static foe => Enumerable.Range(0, ways).Any(way => Navigation.Ray(foe.Object.Position, foe.Object.Position + Maths.Towards(way * 360f / ways, edge), out _))))
            atEdge += Time.Seconds - lookedAt;
    }

    /// <summary>How far the guest is from where he came, and who stands between the hero and the eye.</summary>
    private void NotePlaces(SceneBaseManager scene, CharacterState hero, CharacterState guest, bool isMarking)
    {
        const float covered = 0.3f;
        if (guestLooks == 0)
            guestCame = guest.Object.Position;
        if (guestMet == 0 || guest.Invisible || ThirdCamera.instance.Alive() is not { } camera)
            return;
        guestLooks++;
        guestAway += ((guest.Object.Position - guestCame) with { Y = 0 }).Length();
        guestBefore += IsBefore(guest) ? 1 : 0;
        groundMarked += isMarking ? 1 : 0;
        friendBefore += scene.players.Exists(friend => friend != null && friend != hero && !friend.isDie && IsBefore(friend)) ? 1 : 0;

        bool IsBefore(CharacterState unit) => Vector3.Dot(ThirdCamera.FootOf(unit.Object) - ThirdCamera.FootOf(hero.Object), camera.IntoPicture) < 0
            && Camera.Main is { } eye && CrowdCount.Covers(unit, hero, eye) > covered;
    }

    private void NoteHurt(CharacterState hero, CharacterState? attacker)
    {
        var lost = Math.Max(0, hurtAt - hero.currentHp) / (float)hero.maxHp;
        hurtAt = hero.currentHp;
        if (hero.LastBlow is { warn_time: > 0 } && lost > 0)
            (fromMarks, marksMet) = (fromMarks + lost, marksMet + 1);
        else
            fromBlows += lost;
    }

    /// <summary>What the steered heroes lost to marked blows, and to all others.</summary>
    public string Hurt => (windUps.Count == 0 ? "" : $"after great blows {string.Join(", ", windUps.Select(static share => $"{share:P0}"))}; ") + $"lost {fromMarks:P0} to {marksMet} marked blows, {fromBlows:P0} to others";

    /// <summary>How long whoever waits at the end stood from the first blow on, and how much health he had each time he marked the ground.</summary>
    public string Guest => string.Create(CultureInfo.InvariantCulture, $"guest stood {guestLeft - guestMet:0.0} s, marked at {string.Join(" ", markedAt)}, {Share(groundMarked)} of the time, {guestLeft - jokedAt:0.0} s from his last joke to his fall, with a sliver left {slivers.Values.Sum():0.0} s{string.Concat(slivers.Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key} {one.Value:0.0})")))}; {guestAway / Math.Max(1, guestLooks):0.0} paces from where he came; between hero and eye he {Share(guestBefore)}, a friend {Share(friendBefore)}");

    private string Share(int looks) => string.Create(CultureInfo.InvariantCulture, $"{100 * looks / Math.Max(1, guestLooks)} %");

    /// <summary>How long a held blow was all that was asked for.</summary>
    public string Dull(float start) => dull.Tell(start);

    /// <summary>When there was nobody to see, and nothing to do.</summary>
    public string Road(float start) => road.Tell(start);

    /// <summary>When nobody lost anything by the player's blows.</summary>
    public string Vain(float start) => vain.Tell(start);

    /// <summary>What has been counted since the last wave ended.</summary>
    public void End()
    {
        if (struck.Count == 0)
            return;
        var all = Math.Max(1, done.Values.Sum());
        var shares = done.OrderByDescending(static share => share.Value).Select(share => $"{share.Key} {100 * share.Value / all} %");
        var fell = SceneBaseManager.instance.Alive()?.Toppled ?? toppled;
        Lines.Add(string.Create(CultureInfo.InvariantCulture, $"{last - begun:0.0} s, {struck.Count} foes, {fell - toppled} bowled over{(fewSince == 0 ? "" : $", the last two {last - fewSince:0.0} s, {atEdge:0.0} at an edge")}: {string.Join(", ", shares)}; health {100 * left:0} %, at least {100 * lowest:0} %"));
        toppled = fell;
        (most, fewSince, atEdge) = (0, 0, 0);
        lowest = left;
        done.Clear();
        struck.Clear();
    }

    private void Note(CharacterState unit, CharacterState? attacker)
    {
        if (SceneDungeons.instance.Alive()?.indexSpawn is { } current && current != wave)
        {
            End();
            wave = current;
        }

        if (BattleUtil.IsBoss(unit.CharData))
            (guestMet, guestLeft) = (guestMet == 0 ? Time.Seconds : guestMet, Time.Seconds);
        if (struck.Count == 0)
            begun = Time.Seconds;
        last = Time.Seconds;
        struck.Add(unit);
        var by = attacker.Alive()?.Master.Alive() ?? attacker;
        var name = by == null ? "others" : by.IsMainHero ? "steered" : by.CharData?.attrNode?.name ?? by.Name;
        done[name] = done.GetValueOrDefault(name) + Math.Max(0, health[unit] - unit.currentHp);
        health[unit] = unit.currentHp;
    }
}
