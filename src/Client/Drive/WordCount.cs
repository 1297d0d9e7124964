using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// All that there is to read in a fight: what, where, from when to when, and whose head or which marked ground it lay on. Beside it stands what happened meanwhile, so that one sees whether it was true:
/// blows at the guest, what they took from him, and each wound of the hero. The times are those in the names of a film's pictures.
/// </summary>
internal sealed class WordCount
{
    /// <summary>Half of what a small body takes of the picture, and what is worth telling.</summary>
    private const float HalfBody = 24, Worth = 0.2f;
    private const string ToDo = "to do";

    /// <summary>Nobody reads what has faded more than this.</summary>
    private const float Unseen = 0.1f;

    /// <summary>What comes in so many seconds is one wound, and less than this share of the hero's health none.</summary>
    private const float OneWound = 0.4f, Felt = 0.01f;

    /// <summary>A blow is felt so soon after its mark is gone.</summary>
    private const float JustGone = 0.2f;

    private readonly Dictionary<string, Reading> reads = [];
    private CharacterState? guest, hero;
    private float lookedAt, guests, heros, wound, woundAt, redSince = float.NaN, redAt;
    private int blows;

    /// <summary>The picture is held: a joke lands, or a great blow.</summary>
    private bool isSlow;
    private string? praise;

    /// <summary>Time passes.</summary>
    public void Look()
    {
        var (passed, now) = (Time.RealSeconds - lookedAt, new List<(string Place, string Text, Widget Plate)>());
        lookedAt = Time.RealSeconds;
        foreach (var line in World.FindComponents<DeedLine>())
            now.Add((ToDo, line.words.Text, line.plate));
        foreach (var line in World.FindComponents<FightWords>())
            now.Add(("to know", line.words.Text, line.plate));
        foreach (var line in World.FindComponents<FightBubble>())
            now.Add(("said", line.words.Text, line.plate));
        foreach (var call in World.FindComponents<MomentCall>())
            now.Add(("called", call.words.Text, call.plate));
        foreach (var news in World.FindComponents<StarNews>())
            now.Add(("star", news.words.Text, news.plate));
        now.RemoveAll(static line => !line.Plate.Object.ActiveInTree || line.Plate.Alpha < Unseen || line.Text == "");
        LookAtBlows();
        LookAtPraise();
        foreach (var (place, text, plate) in now)
        {
            if (reads.TryGetValue(place, out var last) && last.Text != text)
                Tell(place);
            if (!reads.TryGetValue(place, out var read))
                reads.Add(place, read = new Reading(text, Time.RealSeconds));
            read.IsTicked |= place == ToDo && World.FindComponents<DeedLine>().Any(static line => line.sign is { SpriteName: "check", Object.ActiveInTree: true });
            foreach (var thing in Under(plate))
                read.Over[thing] = read.Over.GetValueOrDefault(thing) + passed;
        }

        foreach (var place in reads.Keys.Where(place => !now.Exists(line => line.Place == place)).ToArray())
            Tell(place);
    }

    /// <summary>The hero is told that they have got away.</summary>
    private void LookAtPraise()
    {
        var words = TI18N.GetLang("OneStep").Split('|').Append(TI18N.GetLang("MissedMe"));
        var now = World.FindComponents<HUDText>().SelectMany(static text => text.Object.Children).Where(static label => label.Active).Select(static label => label.GetComponent<Label>()?.Text).FirstOrDefault(words.Contains);
        if (now != null && now != praise)
            Write(Time.RealSeconds, now);
        praise = now;
    }

    /// <summary>What the hero's blows take from a guest, and what the hero loses, is written down with what stands there to do.</summary>
    private void LookAtBlows()
    {
        if (Time.Factor < 1 && !isSlow)
            Write(Time.RealSeconds, "bang");
        isSlow = Time.Factor < 1;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } boss && boss != guest)
        {
            boss.OnBeAttack += by => blows += by == CharacterManager.Steered ? 1 : 0;
            (guest, guests) = (boss, boss.hpPercent);
            Write(Time.RealSeconds, "the guest is there");
        }

        if (CharacterManager.playerCS.Alive() is { } own && own != hero)
            (hero, heros) = (own, own.hpPercent);
        var (taken, lost) = (guest.Alive() is { } he ? guests - he.hpPercent : 0, hero.Alive() is { } her ? heros - her.hpPercent : 0);
        (guests, heros) = (guests - taken, heros - lost);
        if (taken < -Felt)
            Write(Time.RealSeconds, string.Create(CultureInfo.InvariantCulture, $"THE GUEST'S BAR RISES by {-taken:P0}"));
        if (reads.TryGetValue(ToDo, out var read))
            (read.Blows, read.Taken) = (read.Blows + blows, read.Taken + taken);
        blows = 0;
        var isOnRed = hero.Alive() is { } one && EffectBossWarn.IsMarkedFor(one, one.Object.Position, isSeen: true);
        if (lost > 0)
            (wound, woundAt) = (wound + lost, wound > 0 ? woundAt : Time.RealSeconds);
        if (wound > 0 && Time.RealSeconds > woundAt + OneWound)
        {
            if (wound > Felt)
                Write(woundAt, string.Create(CultureInfo.InvariantCulture, $"the hero loses {wound:P0}{(float.IsNaN(redSince) ? ", on no red ground" : $", on red ground for {woundAt - redSince:0.0} s")}"));
            wound = 0;
        }

        if (isOnRed)
            (redSince, redAt) = (float.IsNaN(redSince) ? Time.RealSeconds : redSince, Time.RealSeconds);
        else if (wound == 0 && Time.RealSeconds > redAt + JustGone)
            redSince = float.NaN;
    }

    private static void Write(float at, string what) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{(int)(at * 100):000000} * {what}"));

    private void Tell(string place)
    {
        if (!reads.Remove(place, out var read))
            return;
        var over = string.Join(", ", read.Over.Where(static one => one.Value > Worth).Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Key} {one.Value:0.0} s")));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{(int)(read.Since * 100):000000} {place} {Time.RealSeconds - read.Since:0.0} s: {read.Text.ReplaceLineEndings(" ")}{(read.IsTicked ? " (ticked)" : "")}{(read.Blows > 0 ? $" [{read.Blows} blows at the guest took {read.Taken:P0}]" : "")}{(over == "" ? "" : $" [over {over}]")}"));
    }

    private static IEnumerable<string> Under(Widget plate)
    {
        if (Camera.Main is not { } camera)
            yield break;
        var corners = new Vector3[4];
        plate.WorldCorners(corners);
        var places = corners.Select(static corner => ScreenSpace.FromWorld(corner)).ToArray();
        var (low, high) = (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
        if (low.X < 0 || low.Y < 0 || high.X > Input.ScreenWidth || high.Y > Input.ScreenHeight)
            yield return "the edge";
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } boss && IsOn(boss))
            yield return "the guest's face";
        if (CharacterManager.playerCS.Alive() is { } hero && IsOn(hero))
            yield return "the hero's face";
        if (EffectBossWarn.Shown.Any(mark => mark.IsSeen && CharacterManager.playerCS.Alive() is { } one && mark.Threatens(one) && Holds(camera.ToScreen(mark.Middle.From), 0)))
            yield return "marked ground";

        bool IsOn(CharacterState one) => one.GetComponent<ModelRenderer>() is { Object.ActiveInTree: true } body && Holds(camera.ToScreen(body.Eyes.At), HalfBody / 2);

        bool Holds(Vector3 at, float half) => at.X + half > low.X && at.X - half < high.X && at.Y + half > low.Y && at.Y - half < high.Y;
    }

    private sealed record Reading(string Text, float Since)
    {
        public Dictionary<string, float> Over { get; } = [];

        /// <summary>The hero's blows at the guest while it stood there, and the share of his health that he lost.</summary>
        public int Blows { get; set; }

        public float Taken { get; set; }

        public bool IsTicked { get; set; }
    }
}
