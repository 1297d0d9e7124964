using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>Plays a drive script on a running game, by touching and reading what a player would.</summary>
/// <param name="hands">Presses and types.</param>
/// <param name="nextFrame">Lets the game go on by one frame.</param>
/// <param name="picture">Writes what the window shows to a file, and tells whether it shows anything; null without a window.</param>
public sealed partial class Driver(InputDevice hands, Action nextFrame, Func<string, bool>? picture)
{
    private const float Patience = 10;
    private const float ReactionSeconds = 0.3f, DrawerSeconds = 0.4f;
    private const string Door = "UISetting/DoorBtn";
    private const int LongestArrival = 12;

    private readonly HashSet<(EffectBossWarn Mark, int Number)> heeded = [];
    private const string Between = " between", Talks = " talks", Falls = " falls", Ends = " ends", Guests = " guests", Rolls = " rolls", Entrances = " entrances", Hero = " hero", Blows = " blows", Gags = " gags", Red = " red";

    /// <summary>A film of falls begins when a boss has this share of his health left: his own game may be worth all of it.</summary>
    private const float NearlyFallen = 0.25f;

    /// <summary>So much of the fight belongs to a film of entrances.</summary>
    private const float FightBegins = 1;

    private string film = "";
    private float entersUntil = float.NegativeInfinity;
    private float filmPeriod, nextPicture;
    private Func<bool> isFilmed = static () => true;
    private bool followsHero, followsGuest;
    private TollCount? toll;
    private WordCount? words;
    private SquareCount? crowd;
    private TalkCount? faces;

    /// <summary>Whether what there is to read in a fight is true.</summary>
    private SignCount? signs;
    private HeaveCount? heaves;

    /// <summary>Looks for faults with each touch.</summary>
    internal Auditor? Auditor { get; init; }

    /// <summary>Null when nobody wants pictures of what the script opens.</summary>
    internal Album? Album { get; init; }

    /// <summary>Plays all steps. The first that fails ends the script with a <see cref="DriveException"/>.</summary>
    public void Play(IReadOnlyList<DriveStep> steps)
    {
        SceneNewbieGuide.IsTold = !steps.Any(static step => step.Verb == "night");

        // Who is led can press nothing else.
        Global.IsCloseBranchGuide = !steps.Any(static step => step.Verb == "led");
        foreach (var step in steps)
        {
            try
            {
                Play(step);
            }
            catch (DriveException fault)
            {
                throw new DriveException($"line {step.Line}: {step.Verb} {step.Path}: {fault.Message}");
            }
        }
    }

    /// <summary>Plays each line as it is typed, for a new player with everything that one is shown; meanwhile the game waits. A step that fails says why.</summary>
    /// <returns>The step that leaves the game until later; null at the end.</returns>
    public DriveStep? Play(TextReader typed)
    {
        (SceneNewbieGuide.IsTold, Global.IsCloseBranchGuide) = (false, false);
        while (typed.ReadLine() is { } line)
        {
            try
            {
                foreach (var step in DriveScript.Read(line))
                {
                    if (step.Verb == "leave")
                        return step;
                    Play(step);
                }

                Console.WriteLine("done");
            }
            catch (DriveException fault)
            {
                Console.WriteLine($"{line}: {fault.Message}");
            }
        }

        return null;
    }

    private void Play(DriveStep step)
    {
        switch (step.Verb)
        {
            case "tap":
                Tap(step.Path);
                break;
            case "touch":
                Touch(new Vector2(DriveScript.Number(step.Path, 0), ScreenSpace.DesignHeight - DriveScript.Number(step.Rest, 0)));
                break;
            case "dab":
                Dab(step.Path);
                break;
            case "type":
                Tap(step.Path);
                hands.Type(step.Rest);
                Pass(0.1f);
                break;
            case "wait":
                Until(() => Find(step.Path) is not null, DriveScript.Number(step.Rest, Patience), () => "it never came");
                break;
            case "gone":
                Until(() => Find(step.Path) is null, DriveScript.Number(step.Rest, Patience), () => "it is still there");
                break;
            case "see":
                Until(() => Says(Read(step.Path), step.Rest), Patience,
                    () => Find(step.Path) is null ? "it isn't there" : $"it says \"{Read(step.Path)}\", not \"{step.Rest}\"");
                break;
            case "key":
                Hold(KeyCalled(step.Path), DriveScript.Number(step.Rest, 0.1f));
                break;
            case "strike":
                Strike(KeyCalled(step.Path));
                break;
            case "hold":
                hands.Press(KeyCalled(step.Path));
                NextFrame();
                break;
            case "let":
                hands.Release(KeyCalled(step.Path));
                NextFrame();
                break;
            case "drag":
                Press(step);
                Release();
                break;
            case "press":
                Press(step);
                break;
            case "release":
                Release();
                break;
            case "led":
                Global.IsCloseBranchGuide = step.Path == "off";
                break;
            case "pass":
                Pass(DriveScript.Number(step.Path, 1));
                break;
            case "watch":
                Watch(DriveScript.Number(step.Path, 1));
                break;
            case "open":
                Open(step);
                break;
            case "say":
                Say((int)DriveScript.Number(step.Path, 0));
                break;
            case "gift":
                Redeem(step.Path);
                break;
            case "resize":
                Window.Current?.Resize((int)DriveScript.Number(step.Path, 0), (int)DriveScript.Number(step.Rest, 0));
                Pass(0.1f);
                break;
            case "film":
                (film, filmPeriod, nextPicture) = (step.Path, DriveScript.Number(step.Rest.Split(' ')[0], 0), Time.RealSeconds);
                followsHero = step.Rest.EndsWith(Hero, StringComparison.Ordinal) || step.Rest.EndsWith(Blows, StringComparison.Ordinal);
                followsGuest = step.Rest.EndsWith(Gags, StringComparison.Ordinal);
                isFilmed = step.Rest.EndsWith(Between, StringComparison.Ordinal) ? static () => SceneBaseManager.instance.Alive() is not { isFinish: false }
                    : step.Rest.EndsWith(Talks, StringComparison.Ordinal) ? static () => UIFubenTaskDialogue.IsOpen || Control.GetUIObject(UIPanelID.UIDialogue) != null
                    : step.Rest.EndsWith(Falls, StringComparison.Ordinal) ? static () => ThirdCamera.instance.Alive()?.Fallen != null && !UIFubenTaskDialogue.IsOpen && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false }
                        || GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && boss.currentHp < boss.maxHp * NearlyFallen
                    : step.Rest.EndsWith(Ends, StringComparison.Ordinal) ? static () => ThirdCamera.instance.Alive()?.Fallen != null || SceneBaseManager.instance.Alive() is { isFinish: true }
                        || GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && boss.currentHp < boss.maxHp * NearlyFallen
                    : step.Rest.EndsWith(Guests, StringComparison.Ordinal) ? static () => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false }
                    : step.Rest.EndsWith(Entrances, StringComparison.Ordinal) ? () => Time.Seconds < (entersUntil = GameLibrary.isBossChuChang || SceneBaseManager.instance.Alive() is { Awaited: not null } ? Time.Seconds + FightBegins : entersUntil)
                    : step.Rest.EndsWith(Rolls, StringComparison.Ordinal) ? HasJustRolled()
                    : followsGuest ? HasJustBeenBeaten()
                    : step.Rest.EndsWith(Red, StringComparison.Ordinal) ? static () => CharacterManager.Steered is { } hero && EffectBossWarn.Awaits(hero)
                    : step.Rest.EndsWith(Blows, StringComparison.Ordinal) ? () => IsAtBlows() && (!step.Rest.Contains('-', StringComparison.Ordinal) || IsNow(step.Rest))
                    : step.Rest.Contains('-', StringComparison.Ordinal) && step.Rest.Split(' ').Length > 1 ? () => IsNow(step.Rest)
                    : static () => true;
                break;
            case "guests":
                (Steering.HasOnlyGuests, Steering.HasOnlyFalls) = (true, step.Path == "fall");
                break;
            case "follow":
                var (limit, hand) = step.Rest.Split(' ', 2) is [var seconds, var how] ? (seconds, how) : (step.Rest, null);
                new Follower(this, hand?.Replace("steering", "").Trim()).Until((int)DriveScript.Number(step.Path, 0), DriveScript.Number(limit, Patience));
                break;
            case "steer":
                Steer(DriveScript.Number(step.Path, 90), step.Rest);
                if (signs is not null)
                    Console.WriteLine(signs);
                break;
            case "evening":
                new Follower(this).Evening(DriveScript.Number(step.Path, 60), (int)DriveScript.Number(step.Rest, 0));
                break;
            case "visit" when step.Path is "defeats" or "victories":
                new Fights(this, new Follower(this), Album ?? throw new DriveException("there is no album to fill")).SeeAll(step.Path == "victories");
                break;
            case "visit" when step.Path == "deeds":
                new Deeds(this, new Follower(this), Album ?? throw new DriveException("there is no album to fill")).SeeAll();
                break;
            case "visit":
                new Visitor(this, new Follower(this)).SeeAll();
                if (Album is { } album)
                    new Deeds(this, new Follower(this), album).SeeAll();
                break;
            case "haste":
                new Haste(this, hands, (int)DriveScript.Number(step.Rest, 1)).Act((int)DriveScript.Number(step.Path, 500));
                break;
            case "memory":
                Console.WriteLine($"{step.Path} {step.Rest}: {Measurement.Memory("{0} heap, {1} graphics card, {2} process")}");
                break;
            case "redraw":
                Console.WriteLine($"{step.Rest}: {Measurement.Redraw((int)DriveScript.Number(step.Path, 60))}");
                break;
            case "toll":
                toll = new TollCount();
                break;
            case "words":
                if (heaves is not null)
                    Console.WriteLine(heaves);
                (words, signs, heaves) = (new WordCount(), new SignCount(), new HeaveCount());
                break;
            case "faces":
                if (faces is not null)
                    Console.WriteLine(faces);
                faces = step.Path == "off" ? null : new TalkCount(picture is null || step.Path.Length == 0 ? null : name => picture($"{step.Path}-{name}.png"));
                break;
            case "crowd":
                if (crowd is not null)
                    Console.WriteLine(crowd);
                crowd = step.Path == "off" ? null : new SquareCount();
                break;
            case "team":
                StoredTeam.Write(step.Path);
                break;
            case "dots" when step.Path == "out":
                new Dots(this, new Follower(this)).PutOut();
                break;
            case "dots":
                foreach (var lit in RedPoints())
                    Console.WriteLine($"red point: {lit}");
                break;
            case "picture":
                TextFaults.Tell(step.Path);
                if (picture is null)
                    Console.WriteLine($"No window, no picture: {step.Path}");
                else if (!picture(step.Path))
                    throw new DriveException("the picture is blank");
                break;
        }
    }

    /// <summary>It is one of these moments, "28-31 45-47.5".</summary>
    private static bool IsNow(string moments) => Array.Exists(moments.Split(' '), static moment => moment.Split('-') is [var from, var to] && Time.RealSeconds >= DriveScript.Number(from, 0) && Time.RealSeconds < DriveScript.Number(to, 0));

    /// <summary>The player's hero strikes, or has a moment ago.</summary>
    private static bool IsAtBlows() => CharacterManager.playerCS.Alive() is { } hero
        && (hero.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4 || Time.Seconds - hero.MetAt is >= 0 and < 0.5f);

    /// <summary>A joke has landed a moment ago while a guest is there.</summary>
    private static Func<bool> HasJustBeenBeaten()
    {
        const float moment = 1.5f;
        var (wasSlow, at) = (false, float.MinValue);
        return () =>
        {
            var isSlow = Time.Factor < 1;
            if (isSlow && !wasSlow && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false })
                at = Time.RealSeconds;
            wasSlow = isSlow;
            return Time.RealSeconds < at + moment;
        };
    }

    /// <summary>A guest has been turned over, or put on his feet again, a moment ago.</summary>
    private static Func<bool> HasJustRolled()
    {
        const float moment = 1.6f;
        var (rolled, at) = (0f, float.MinValue);
        return () =>
        {
            var now = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<ModelRenderer>()?.TurnedOver ?? 0;
            if (now != rolled)
                (rolled, at) = (now, Time.Seconds);
            return Time.Seconds < at + moment;
        };
    }

    /// <summary>Fights with the keys, in the hands that the word names, or as most do.</summary>
    internal void Steer(float seconds, string how = "") => new Steering(this, hands, how switch
    {
        "well" => PlayStyle.Good,
        "carelessly" => PlayStyle.Careless,
        "idly" => PlayStyle.Idle,
        "mashing" => PlayStyle.Mashing,
        "still" => PlayStyle.Still,
        "passing" => PlayStyle.Passing,
        "rooted" => PlayStyle.Rooted,
        "late" => PlayStyle.Late,
        "plainly" => PlayStyle.Plain,
        _ => PlayStyle.Middling,
    }).Fight(seconds);

    /// <summary>Passes the time until a blow is foretold where the hero stands, and the moment in which a player sees that.</summary>
    private void Watch(float seconds)
    {
        for (var end = Time.RealSeconds + seconds; Time.RealSeconds < end; NextFrame())
        {
            if (CharacterManager.playerCS.Alive() is not { } hero
                || !EffectBossWarn.Shown.Any(mark => !heeded.Contains((mark, mark.Number)) && mark.Threatens(hero) && mark.Covers(hero.Object.Position)))
                continue;
            Pass(ReactionSeconds);
            break;
        }

        heeded.UnionWith(EffectBossWarn.Shown.Select(static mark => (mark, mark.Number)));
    }

    private void NextFrame()
    {
        Album?.Look();
        toll?.Look();
        words?.Look();
        crowd?.Look();
        faces?.Look();
        signs?.Look();
        heaves?.Look();
        if (picture is null || filmPeriod <= 0 || !isFilmed() || Time.RealSeconds < nextPicture)
        {
            nextFrame();
            return;
        }

        nextPicture = Time.RealSeconds + filmPeriod;
        picture($"{film}-{(int)MathF.Round((float)Time.RealSeconds * 100):000000}{(followsHero ? PlaceOf(CharacterManager.playerCS) : followsGuest ? PlaceOf(GameLibrary.bossBlood.Alive()?.Boss) : "")}.png");
    }

    /// <summary>Where somebody is in the picture, from its upper left corner: one cuts them out there and sees them large.</summary>
    private static string PlaceOf(CharacterState? who)
    {
        var place = who.Alive()?.GetComponent<ModelRenderer>() is { } body && Camera.Main is { } eye ? eye.ToViewport(body.Foot) : default;
        return $"+{(int)(place.X * Input.ScreenWidth)}+{(int)((1 - place.Y) * Input.ScreenHeight)}";
    }

    internal void Touch(Vector2 point)
    {
        Auditor?.Read();
        Album?.Press();
        toll?.Press();
        hands.MovePointer(point);
        NextFrame();
        hands.Press();
        NextFrame();
        hands.Release();
        Pass(0.07f);
    }

    /// <summary>Half of what still slides in isn't in the picture.</summary>
    internal void LetArrive()
    {
        for (var frames = LongestArrival; frames > 0 && Album is not null && World.FindComponents<MoveTween>().Any(static move => move is { IsActiveAndEnabled: true, Repeat: TweenRepeat.Once }); frames--)
            NextFrame();
    }

    internal void Hold(Key key, float seconds)
    {
        hands.Press(key);
        Pass(seconds);
        hands.Release(key);
        Pass(0.07f);
    }

    internal void Tap(string path) => Touch(Reach(path));

    /// <summary>A tap that is over before the game looks again. In a window the desktop tells of it, as it does of a player's.</summary>
    private void Dab(string path)
    {
        var point = Reach(path);
        if (Window.Current is { IsVisible: true } window)
        {
            DesktopHand.Tap(window.ToReal(point));
        }
        else
        {
            hands.MovePointer(point);
            hands.Press();
            hands.Release();
        }

        Pass(0.2f);
    }

    private void Strike(Key key)
    {
        if (Window.Current is { IsVisible: true })
        {
            DesktopHand.Strike(key);
        }
        else
        {
            hands.Press(key);
            hands.Release(key);
            if (key is >= Key.A and <= Key.Z)
                hands.Type(((char)key).ToString());
        }

        Pass(0.2f);
    }

    private static Key KeyCalled(string name) =>
        Enum.TryParse<Key>(name is [>= '0' and <= '9'] ? "D" + name : name, ignoreCase: true, out var key) ? key : throw new DriveException("there is no such key");

    /// <summary>Redeems a gift code for the player of the chosen server, so that a script needn't earn everything that it spends.</summary>
    private void Redeem(string code)
    {
        var reply = Web.PostForm($"{Global.inserverCodeIp}use-code?cdkey={code}&playerId={Global.SelectedServer?.playerId}",
            [new("session", AccountService.Session)]);
        Until(() => reply.IsDone, Patience, () => "no answer came");
        if (reply.Error != null || !reply.Text.Contains("\"code\":0", StringComparison.Ordinal))
            throw new DriveException($"the server says {reply.Error ?? reply.Text}");
    }

    /// <summary>Opens a panel to which no way leads yet.</summary>
    private void Open(DriveStep step)
    {
        if (!Enum.TryParse<UIPanelID>(step.Path, out var panel))
            throw new DriveException("there is no such panel");
        Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, step.Rest.Length == 0 ? [] : panel == UIPanelID.SceneEntry ? [Tables.Row<SceneNode>((int)DriveScript.Number(step.Rest, 0))] : [step.Rest]);
        Pass(0.3f);
    }

    /// <summary>Lets a line of the story be said in town, to see how it is played.</summary>
    private void Say(int number)
    {
        var line = QvDataNodeTable<PlotLinesNode>.GetSingleton().FindDataByType(number) ?? throw new DriveException("nobody says that");
        var tasks = TaskManager.Single();
        tasks.CurrentShowDialogItem = new DialogItem
        {
            msId = line.taskID, modelType = line.speakerType, npcId = long.TryParse(line.speakerID, out var who) ? who : 0, isLast = line.nextplot == 0, acts = line.acts, holds = line.holds,
        };
        (tasks.isSmalltalk, tasks.contonts) = (false, [line.Content]);
        if (Control.GetUI<UIDialogue>(UIPanelID.UIDialogue) is { } open)
            open.RefreshDialogueData();
        else
            Control.ShowGUI(UIPanelID.UIDialogue, EnumOpenUIType.HalfOrChild, false, null);
    }

    /// <summary>Presses a thing and keeps the finger down, at the end of a way if one is given.</summary>
    private void Press(DriveStep step)
    {
        var way = step.Rest.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => DriveScript.Number(n, 0)).ToArray();
        if (way.Length != 2 && (way.Length != 0 || step.Verb == "drag"))
            throw new DriveException("a way needs two numbers: to the right, and up");
        Press(Reach(step.Path), way is [var right, var up] ? new Vector2(right, up) : null);
    }

    /// <summary>Takes what lies at a point to another place.</summary>
    internal void Drag(Vector2 from, Vector2 way)
    {
        Press(from, way);
        Release();
    }

    private void Press(Vector2 from, Vector2? way)
    {
        hands.MovePointer(from);
        NextFrame();
        hands.Press();
        NextFrame();
        for (var i = 1; i <= 10 && way is { } whole; i++)
        {
            hands.MovePointer(from + whole * (i / 10f));
            NextFrame();
        }
    }

    private void Release()
    {
        hands.Release();
        Pass(0.07f);
    }

    /// <summary>
    /// Waits until the object can be touched and gives the point where: its middle, else a side that is free. Nobody taps in the
    /// moment when a thing appears.
    /// </summary>
    private Vector2 Reach(string path)
    {
        WaitFor(path);
        Pass(ReactionSeconds);
        return WaitFor(path);
    }

    private Vector2 WaitFor(string path)
    {
        Vector2? point = null;
        Until(() =>
        {
            OpenDrawerFor(path);
            return (point = FreePoint(path)) is not null;
        }, Patience, () =>
        {
            if (Find(path) is not { } there)
                return "it isn't there";
            var above = TouchRouter.Find(Middle(there));
            return above == null ? "nothing there takes touches" : $"{above} takes the touch";
        });
        return point!.Value;
    }

    /// <summary>What lies in the town's drawer is reached through its door, as a player does.</summary>
    internal bool OpenDrawerFor(string path) => Find(path) is { } thing && OpenDrawerFor(thing);

    internal bool OpenDrawerFor(SceneObject thing)
    {
        if (!TownDrawer.Hides(thing) || FreePoint(Door) is not { } door)
            return false;
        Touch(door);
        Pass(DrawerSeconds);
        return true;
    }

    internal void Pass(float seconds)
    {
        for (var frames = Math.Max(1, (int)MathF.Round(seconds * 30)); frames > 0; frames--)
            NextFrame();
    }

    private void Until(Func<bool> condition, float seconds, Func<string> complaint)
    {
        for (var frames = (int)(seconds * 30); !condition(); frames--)
        {
            if (frames <= 0)
                throw new DriveException(complaint());
            NextFrame();
        }
    }
}
