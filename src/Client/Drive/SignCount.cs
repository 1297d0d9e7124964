using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// For how long what there is to read in a fight isn't so: the line in the corner says something else than it would say now, speaks of red ground where there is none, or somebody else asks for something while the hero stands on
/// some. And what it lies on, and blows at somebody in reach to which nothing answers: neither a number nor a word.
/// </summary>
internal sealed class SignCount
{
    /// <summary>By then a blow has had its answer. Bodies so much further away than a weapon reaches are still struck, for who looks.</summary>
    private const float Answers = 0.9f, Arm = 0.2f;

    /// <summary>What stands there for less time nobody reads.</summary>
    private const float Flickers = 0.7f;

    /// <summary>Who is led back so soon has been led astray.</summary>
    private const float Minds = 1.5f;

    /// <summary>So high the buttons are, on the screen.</summary>
    private const float Band = 84;

    /// <summary>Half a head, on the screen.</summary>
    private const float Head = 14;

    /// <summary>Of each kind of silent blow so many are named.</summary>
    private const int Told = 4;

    /// <summary>What has faded more than this isn't read.</summary>
    private const float Seen = 0.5f;

    private readonly Dictionary<string, float> seconds = [];
    private readonly Dictionary<string, List<float>> silent = [];
    private readonly AtOnceCount atOnce = new();
    private readonly OrderCount orders = new();
    private readonly NowhereCount nowhere = new();
    private float lookedAt, blowAt, answeredAt;
    private string? struck, text;
    private CharacterState? whom;
    private Vector3 led;
    private float ledSince;
    private float since;
    private bool wasTicked;
    private int blows;

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.1f);
        lookedAt = Time.Seconds;
        if (CharacterManager.Steered is not { } hero || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene || SceneUIManager.instance.Alive() == null || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang)
            return;
        atOnce.Look(hero);
        var isOnRed = EffectBossWarn.Awaits(hero);
        foreach (var line in World.FindComponents<DeedLine>())
        {
            Judge(line, isOnRed, scene, passed);
            var asks = line.plate is { Object.ActiveInTree: true, Alpha: > Seen } && !wasTicked && line.words.Text.Length > 0 ? line.words.Text : null;
            orders.Look(asks, hero, scene, isOnRed, passed);
            nowhere.Look(asks, hero, scene, passed);
        }

        if (isOnRed && FightWords.Standing is { } known)
            Add("two voices", known.Text, passed);
        if (isOnRed && World.FindComponents<MomentCall>().Any(static call => call.plate.Object.ActiveInTree) && World.FindComponents<DeedLine>().FirstOrDefault(static line => line is { words.Object.ActiveInTree: true, plate.Alpha: > Seen }) is { } other)
            Add("two voices", other.words.Text, passed);
        if (!isOnRed && World.FindComponents<MomentCall>().Any(static call => call.plate.Object.ActiveInTree && IsAboutRed(call.words.Text)))
            Add("red for nothing", "called", passed);
        if (Camera.Main is { } camera)
            LookAtArrow(camera, passed);
        LookAtBlows(scene, hero);
    }

    private static bool IsAboutRed(string words) => words == TI18N.GetLang("OffTheRed") || words == TI18N.GetLang("OntoTheGreen");

    /// <summary>Whether it lies where one sees it, points past a guest who is to be struck just now, or soon leads another way.</summary>
    private void LookAtArrow(Camera camera, float passed)
    {
        var arrow = World.FindComponents<ArrowSetting>().FirstOrDefault(static arrow => arrow.IsShown);
        if (arrow is { arrow: { } shown } && camera.ToScreen(shown.Position).Y < Band)
            Add("arrow under buttons", "", passed);
        if (arrow?.target is { } goal && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsOpen: true, isDie: false } guest && goal != guest.Object)
            Add("arrow elsewhere", guest.GetComponent<Boss_AI>()?.Does ?? "", passed);
        var way = arrow is { arrow: { } one } ? one.Forward : default;
        if (way != default && led != default && Vector3.Dot(way, led) < 0)
        {
            if (Time.Seconds < ledSince + Minds)
                Add("arrow turns back", text ?? "", 1);
            (led, ledSince) = (way, Time.Seconds);
        }
        else if (led == default || way == default && Time.Seconds > ledSince + Minds)
        {
            (led, ledSince) = (way, Time.Seconds);
        }
    }

    private void Judge(DeedLine line, bool isOnRed, SceneBaseManager scene, float passed)
    {
        var (isShown, due) = (line.plate.Object.ActiveInTree, line.Due);
        var isTicked = isShown && line.sign is { SpriteName: "check", Object.ActiveInTree: true };
        if (!DeedLine.LetsTry && (isTicked ? due != null : (isShown ? line.words.Text : null) != due))
            Add(isTicked ? "ticked" : "late", due ?? "nothing", passed);
        var words = isShown && line.words.Text.Length > 0 ? line.words.Text : null;
        if (text != words)
        {
            if (text != null && Time.Seconds < since + Flickers && !wasTicked)
                Add("flickers", text, Time.Seconds - since);
            (text, since) = (words, Time.Seconds);
        }

        wasTicked = isTicked;
        if (!isShown)
            return;
        if (!isOnRed && (isTicked ? line.plate is Sprite { SpriteName: "plate-red" } : IsAboutRed(line.words.Text)))
            Add("red for nothing", line.words.Text, passed);
        var corners = new Vector3[4];
        line.plate.WorldCorners(corners);
        var places = corners.Select(static corner => ScreenSpace.FromWorld(corner)).ToArray();
        var (low, high) = (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
        if (Camera.Main is { } camera && scene.enemy.Exists(foe => foe.IsStanding() && foe.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } body && camera.ToScreen(body.Eyes.At) is var eyes
            && eyes.X + Head > low.X && eyes.X - Head < high.X && eyes.Y + Head > low.Y && eyes.Y - Head < high.Y))
            Add("over foes", line.words.Text, passed);
    }

    private void LookAtBlows(SceneBaseManager scene, CharacterState hero)
    {
        if (World.FindComponents<HUDText>().Any(static text => text.Object.Children.Any(static label => label.Active)) || FightBubble.Standing?.Speaker is { } speaker && (speaker == hero.Object || speaker == GameLibrary.bossBlood.Alive()?.Boss.Alive()?.Object)
            || World.FindComponents<DeedLine>().Any(static line => Leaps(line.plate)) || World.FindComponents<MomentCall>().Any(static call => call.plate.Object.ActiveInTree) || Signs.PointsOut)
            answeredAt = Time.Seconds;
        if (struck != null && Time.Seconds > blowAt + Answers)
        {
            blows++;
            if (answeredAt < blowAt && whom.IsStanding())
            {
                var how = hero.MetAt >= blowAt ? struck + ", only sparks" : struck;
                if (!silent.TryGetValue(how, out var at))
                    silent.Add(how, at = []);
                at.Add(blowAt);
            }

            struck = null;
        }

        if (hero.pm!.BlowAt <= blowAt || struck != null || EffectBossWarn.Awaits(hero)) // there one is told to leave
            return;
        blowAt = hero.pm!.BlowAt;
        whom = scene.enemy.Find(foe => foe.IsStanding() && foe.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } && BattleUtil.ReachPos(hero, foe, hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm))
            ?? scene.enemy.Find(foe => foe.IsStanding() && Camera.Main != null && BattleUtil.IsInView(foe.Object.Position));
        struck = whom == null ? null : (BattleUtil.ReachPos(hero, whom, hero.AttackRange + GameLibrary.GetExtendDis(whom) + Arm) ? "" : "short of ")
            + (whom.GetComponent<Boss_AI>() is { } mind ? "guest at " + mind.Does : "foe");
    }

    private static bool Leaps(Widget plate) => plate.Object.ActiveInTree && plate.Object.LocalScale.X > 1.01f;

    private void Add(string what, string text, float passed)
    {
        seconds[what] = seconds.GetValueOrDefault(what) + passed;
        var key = what + ": " + text.ReplaceLineEndings(" ");
        seconds[key] = seconds.GetValueOrDefault(key) + passed;
    }

    public override string ToString()
    {
        const float worth = 0.1f;
        string[] kinds = ["late", "ticked", "red for nothing", "two voices", "over foes", "arrow under buttons", "arrow elsewhere", "arrow turns back", "flickers"];
        var signs = kinds.Select(kind => string.Create(CultureInfo.InvariantCulture, $"{kind} {seconds.GetValueOrDefault(kind):0.0} s")
            + string.Concat(seconds.Where(one => one.Key.StartsWith(kind + ": ", StringComparison.Ordinal) && one.Value > worth).OrderByDescending(static one => one.Value)
                .Select(one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key[(kind.Length + 2)..]} {one.Value:0.0})"))));
        return $"signs: {string.Join(", ", signs)}, without an answer {silent.Values.Sum(static one => one.Count)} of {blows} blows{string.Concat(silent.Select(static one => $" ({one.Key} {one.Value.Count}: {string.Join(" ", one.Value.Take(Told).Select(static at => $"{(int)(at * 100):000000}"))})"))}\n{orders}\n{nowhere}\n{atOnce}";
    }
}
