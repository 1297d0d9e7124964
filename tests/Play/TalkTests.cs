/*
 * Puts a hero into the town scene and plays out what tasks ask for there: talk, gathering,
 * lighting lamps and mending a picture. The constructor loads the tables and waits for hero and
 * town panel; each test then writes the task's state straight into TaskManager and lets the host
 * run for set times. Speak and Touch drive the dialogue, and StandAt brings the hero to a
 * gathering place. Progress is mostly read from sounds, since each finished piece of work plays
 * one.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>What a task is about in town: people talk, things are gathered, work is done.</summary>
public sealed class TalkTests : IDisposable
{
    private const long Marsh = 101, Gloves = 3002000007, Glove = 112010700, Peter = 3002000004, Light = 112010400;

    /// <summary>
    /// Static, so one device serves all tests of the class: a key left pressed would still be down
    /// in the next one.
    /// </summary>
    private static readonly InputDevice Hands = new();
    private readonly LogLines log = new();
    private readonly Host host = TestGame.Start([Hands, new SoundRoom(), new TouchRouter(), .. EngineRoom.ForUnits]);

    public TalkTests()
    {
        TestGame.AddFlow();
        // The tables must be there before the scene is loaded, because the town and its tasks read
        // from them.
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
        (playerData.GetInstance().selfData.playeName, playerData.GetInstance().selfData.level) = ("Marc1", 12);
        Scenes.Load("UI_MajorCity01");
        Assert.True(host.RunUntil(() => CharacterManager.playerCS != null && UI_Setting.GetInstance() != null, 5));
        host.Run(0.5f);
    }

    private static TaskManager Tasks => TaskManager.Single();

    private static SceneObject Hero => CharacterManager.playerCS!.Object;

    public void Dispose()
    {
        log.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_line_appears_bit_by_bit_a_touch_shows_all_of_it_and_the_next_one_turns_it()
    {
        var read = new List<long>();
        Speak("x|[c1]Morning[-], <selfname>. The tide didn't sign out.", isLast: false);
        UIDialogue.OnChatFinishEvent = read.Add;
        var line = Child<Label>("PlayerDes");
        host.Run(0.2f);
        // The mark-up is resolved before the line is shown: the part up to the bar is dropped, c1
        // becomes a colour and <selfname> the player's name.
        Assert.Equal("[009944]Morning[-], Marc1. The tide didn't sign out.", line.Text);
        // After 0.3 seconds, counting the tenth in Speak, only part of the line may be visible.
        Assert.InRange(line.Shown, 4, 20);
        Assert.False(Control.GetUIObject(UIPanelID.MajorCityDefaultPanle)!.Active);

        Touch();
        // The first touch only uncovers the rest of the line; nothing is reported as read yet.
        Assert.Equal((float.PositiveInfinity, 0), (line.Shown, read.Count));
        Touch();
        Touch(); // the server is still thinking
        // The second touch reports the line with the speaker's number, and the third changes
        // nothing, so one line is never reported twice.
        Assert.Equal([Marsh], read);

        Speak("That's all.", isLast: true);
        // Two seconds are enough for so short a line to appear in full, so a single touch finishes
        // it.
        host.Run(2);
        Touch();
        host.Run(0.5f);
        Assert.Equal([Marsh, Marsh], read);
        // The end of the last line closes the dialogue and drops the handler, brings back the
        // town's panel and lets messages through again.
        Assert.True(UIDialogue.OnChatFinishEvent == null && Control.GetUIObject(UIPanelID.UIDialogue) == null);
        Assert.True(Control.GetUIObject(UIPanelID.MajorCityDefaultPanle)!.Active);
        Assert.False(MessageController.Instance.Isblock);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Whoever_speaks_in_town_shows_their_face_from_whichever_side_one_has_come()
    {
        Assert.True(host.RunUntil(static () => World.FindComponents<NPCMotion>().Any(), 5));
        // The nearest person is taken, as seen from where the hero arrives.
        var person = World.FindComponents<NPCMotion>().MinBy(static one => Vector3.Distance(one.Object.Position, Hero.Position))!.Object;
        foreach (var side in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            Hero.Position = person.Position + side * 1.2f;
            host.Run(0.5f);
            Speak("Morning. The tide didn't sign out.", isLast: true);
            host.Run(2.5f);
            var (speaker, eye) = (TalkView.Speaking!, Camera.Main!);
            // Each point to be looked at lies in front of the camera and inside the picture, above
            // its lowest fifth.
            Assert.All(speaker.Looks, place => Assert.True(eye.ToViewport(place) is { X: > 0 and < 1, Y: > 0.2f and < 1, Z: > 0 }));
            // The face is turned towards the camera: 0.6 is the cosine of about 53 degrees, so the
            // eyes may look past it by no more than that.
            Assert.True(Vector3.Dot(speaker.Eyes.Way, Vector3.Normalize(eye.Object.Position - speaker.Eyes.At)) > 0.6f);
            // Ends the talk, so that the next side begins with a fresh one.
            Touch();
            host.Run(0.5f);
        }
    }

    /// <summary>Else nobody sees who speaks next.</summary>
    [Fact]
    public void A_press_just_after_a_line_has_gone_on_by_itself_passes_nobody_over()
    {
        const int skerry = 50230;
        Control.ShowGUI(UIPanelID.UIFubenTaskDialogue, [skerry]);
        host.Run(0.1f);
        // Gives an empty text when the panel is closed, so a closed panel counts as a change of
        // line.
        string Said() => Control.GetUIObject(UIPanelID.UIFubenTaskDialogue)?.Find("PlayerDes")?.GetComponent<Label>()?.Text ?? "";
        var first = Said();
        Assert.True(host.RunUntil(() => Said() != first, 20));
        var next = Said();

        // The two presses come about 0.42 and 0.52 seconds after the new line, as from someone who
        // still meant the old one.
        host.Run(0.42f);
        for (var i = 0; i < 2; i++)
        {
            Hands.Press(Key.Enter);
            host.Run(0.05f);
            Hands.Release(Key.Enter);
            host.Run(0.05f);
        }

        // The same line has to stand there after both presses. That it isn't empty rules out a
        // closed panel, for which both texts would be equal too.
        Assert.Equal((false, next), (next.Length == 0, Said()));
    }

    /// <summary>Their press would hit the page that comes next.</summary>
    [Fact]
    public void The_last_line_waits_for_whoever_is_about_to_press()
    {
        const int ends = 2;
        var read = 0;
        StoryWay.Begin();
        Speak("Off you go.", isLast: true);
        Tasks.CurrentShowDialogItem!.user = [1, 3, ends];
        // The dialogue is already open, so it has to read the changed item again.
        Control.GetUI<UIDialogue>(UIPanelID.UIDialogue)!.RefreshDialogueData();
        UIDialogue.OnChatFinishEvent = _ => read++;
        Hands.MovePointer(ScreenSpace.FromWorld(Control.GetUIObject(UIPanelID.UIDialogue)!.Find("CompleteBtn/Label")!.Position));
        // With the pointer on the button, even ten seconds don't end the line.
        host.Run(10);
        Assert.Equal(0, read);
        Hands.MovePointer(new Vector2(640, 360));
        host.Run(0.5f);
        // Moving away doesn't end it at once either: half a second later it is still there, and it
        // goes within the two seconds after that.
        Assert.Equal(0, read);
        Assert.True(host.RunUntil(() => read == 1, 2));
    }

    [Fact]
    public void The_hero_gathers_what_is_still_missing_and_may_walk_away()
    {
        QvDataNodeTable<TaskDataNode>.GetSingleton().FindDataByType(504)!.opt5 = [Gloves];
        // Three gloves are asked for and one is already counted, which leaves two to gather. Hence
        // the two sounds expected below.
        Tasks.TaskToCaijiDic[504] = new FubenTaskData { taskId = 504, opt4 = Glove, opt5 = 3 };
        Tasks.TaskItemCountsDic[Glove] = 1;
        StandAt(Gloves);
        CharacterManager.playerCS!.pm!.CollectTarget();
        host.Run(1);
        Assert.True(UITaskCollectPanel.Instance != null && Tasks.isCollecting);
        Assert.Equal(SkillStatus.gather, CharacterManager.playerCS.pm.GetCurrentState());
        host.Run(5.5f);
        Assert.Equal(2, Sounds.TimesPlayed("gather-done"));
        // The hero is free again only when the panel is gone, the gathering flag is down and the
        // state allows walking.
        Assert.True(UITaskCollectPanel.Instance == null && !Tasks.isCollecting && CharacterManager.playerCS.pm.CanMoveState());

        // Who is sent elsewhere leaves the rest where it is.
        Tasks.TaskItemCountsDic[Glove] = 1;
        // Begins again with one of three, and is broken off after a second. The count of sounds
        // stays at 2, so nothing more was gathered, even in the time it would have taken.
        CharacterManager.playerCS.pm.CollectTarget();
        host.Run(1);
        CharacterManager.playerCS.pm.LeaveGathering();
        host.Run(5.5f);
        Assert.Equal(2, Sounds.TimesPlayed("gather-done"));
        Assert.True(UITaskCollectPanel.Instance == null && !Tasks.isCollecting && CharacterManager.playerCS.pm.CanMoveState());
        Assert.Empty(log.Errors);
    }

    /// <summary>A touch at the right moment gathers at once; one that comes too early changes nothing.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_touches_at_the_right_moment_gathers_sooner(bool isMet)
    {
        // One piece is enough, so a single sound means that the whole task is done.
        Tasks.TaskToCaijiDic[504] = new FubenTaskData { taskId = 504, opt4 = Glove, opt5 = 1 };
        QvDataNodeTable<TaskDataNode>.GetSingleton().FindDataByType(504)!.opt5 = [Gloves];
        StandAt(Gloves);
        CharacterManager.playerCS!.pm!.CollectTarget();
        Assert.True(host.RunUntil(static () => UITaskCollectPanel.Instance != null, 2));
        host.Run(0.1f);
        var bar = UITaskCollectPanel.Instance!.Object.Find("ProgressBar")!.GetComponent<GUISingleProgressBar>()!;
        var moment = UITaskCollectPanel.Instance.Object.Find("Moment")!.GetComponent<RightMoment>()!;
        // The right moment is a share of the bar, past its marked middle; the early touch comes
        // just after a tenth of it.
        Assert.True(host.RunUntil(() => bar.currentValue / bar.maxValue > (isMet ? moment.Middle : 0.1f), 2));
        Hands.Press(Key.Space);
        host.Run(0.3f);
        Hands.Release(Key.Space);
        // The sound has come within about 0.3 seconds of the right touch. After an early one the
        // bar is still running, so there is none yet.
        Assert.Equal(isMet ? 1 : 0, Sounds.TimesPlayed("gather-done"));
    }

    /// <summary>What somebody asked for is done, and the player still runs from a fight.</summary>
    [Fact]
    public void Who_steers_as_an_errand_is_done_is_led_back_to_tell_once_they_let_go()
    {
        var row = QvDataNodeTable<TaskDataNode>.GetSingleton().FindDataByType(515)!;
        var task = new TaskItem { missionid = 515, tasknode = row, taskProgress = TaskProgress.Accept, npcid = Marsh };
        Tasks.ModifeTask(task);
        host.Run(1);
        Assert.False(StoryWay.IsOn);

        Hands.Press(Key.W);
        host.Run(0.5f);
        task.taskProgress = TaskProgress.Complete;
        host.Run(1);
        // The errand has been done for a second, but the key is still held, and nobody takes the
        // steering from the player.
        Assert.False(StoryWay.IsOn);
        Hands.Release(Key.W);
        // Letting go is what starts the way back, within three seconds.
        Assert.True(host.RunUntil(static () => TaskAutoTraceManager._instance!.IsTaskOperation, 3));

        // Who turns away again and again has seen the way.
        for (var i = 0; i < 5; i++)
        {
            // Each round steers for a second and then leaves two in which the hero could be led
            // again.
            Hands.Press(Key.W);
            host.Run(1);
            Hands.Release(Key.W);
            host.Run(2);
        }

        Hands.Press(Key.W);
        host.Run(1);
        Hands.Release(Key.W);
        // After so many refusals the hero is no longer led, though the errand is still waiting to
        // be told.
        Assert.False(host.RunUntil(static () => TaskAutoTraceManager._instance!.IsTaskOperation, 3));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_waits_for_the_end_of_a_fight_is_told_to_nobody_who_logs_in_meanwhile(bool isSame)
    {
        Scenes.Load("UI_Login");
        Assert.True(host.RunUntil(static () => !GameLibrary.IsMajorOrYwScene(), 5));
        host.Run(0.5f);
        // The notice comes in outside the town, where it isn't shown but kept until the player is
        // back.
        CHandleMgr.GetSingle().GetHandle(MessageID.common_msg_notify)!(new CReadPacket { data = new JsonMap { ["code"] = 2 } });
        // Another number makes it another player, to whom the kept notice doesn't belong.
        if (!isSame)
            playerData.GetInstance().selfData.playerId++;
        Scenes.Load("UI_MajorCity01");
        // For the same player the text has to appear within five seconds; for another, the whole
        // five pass without it.
        Assert.Equal(isSame, host.RunUntil(static () => Control.GetUIObject(UIPanelID.UITooltips)?.GetComponentsBelow<Label>().Any(static label => label.Text == "This hero's level is still too low") == true, 5));
    }

    [Fact]
    public void A_lamp_is_lit_as_often_as_the_task_asks_for()
    {
        var row = QvDataNodeTable<TaskDataNode>.GetSingleton().FindDataByType(599)!;
        TaskManager.taskdata = new TaskData { taskItem = new TaskItem { missionid = 599, tasknode = row, taskProgress = TaskProgress.Accept } };
        Tasks.TaskToDiaRan[599] = new FubenTaskData { taskId = 599, opt4 = Light, opt5 = 3 };
        // One of three is lit already, so two are left: one is done after 2.5 seconds, the other 3
        // seconds later, and then the panel closes by itself.
        Tasks.AddTaskCountsDic[Light] = 1;
        StandAt(Peter);
        CharacterManager.playerCS!.pm!.TaskWaBao();
        host.Run(2.5f);
        Assert.Equal(1, Sounds.TimesPlayed("light-done"));
        host.Run(3);
        Assert.Equal(2, Sounds.TimesPlayed("light-done"));
        Assert.True(Control.GetUIObject(UIPanelID.UIWaBaoPanel) == null && CharacterManager.playerCS.pm.CanMoveState());

        // Where the story has led the hero, the player does it.
        Tasks.AddTaskCountsDic[Light] = 2;
        StoryWay.Begin();
        CharacterManager.playerCS.pm.TaskWaBao();
        host.Run(4);
        // Four seconds would have been enough for the last lamp, but on the story's way it waits
        // for the button.
        Assert.Equal(2, Sounds.TimesPlayed("light-done"));
        Control.GetUIObject(UIPanelID.UIWaBaoPanel)!.Find("BeginBtn")!.GetComponent<GUISingleButton>()!.onClick!();
        host.Run(3.5f);
        Assert.Equal(3, Sounds.TimesPlayed("light-done"));
        Assert.True(Control.GetUIObject(UIPanelID.UIWaBaoPanel) == null);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_torn_picture_is_whole_once_each_piece_lies_where_it_belongs()
    {
        Control.ShowGUI(UIPanelID.UIPintuPanel, EnumOpenUIType.HalfOrChild, false, null);
        host.Run(0.5f);
        var panel = Control.GetUIObject(UIPanelID.UIPintuPanel)!;
        var board = panel.Find("centre/centre_Grid/parent")!;
        // Where each piece belongs on the board, in the order of the pieces' pos.
        var places = new Vector3[] { new(-84, 76, 0), new(154, 70, 0), new(-142, -4, 0), new(61, -64, 0) };
        // Copied into an array first, because dropping a piece gives it another parent while the
        // loop still runs.
        foreach (var piece in panel.GetComponentsBelow<DragItem>().ToArray())
        {
            // A wrong place, the next one's, with the last piece taking the first place: pos 3
            // gives (3 + 1) % 4 = 0. The piece goes back to the grid.
            Drop(places[(piece.pos + 1) % 4]);
            Assert.Equal("Grid", piece.Object.Parent!.Name);
            Drop(places[piece.pos] + new Vector3(40, -40, 0));
            // Dropped about 57 units from its place, it still snaps to it exactly and now belongs
            // to the board.
            Assert.Equal((board, places[piece.pos]), (piece.Object.Parent, piece.Object.LocalPosition));

            // Follows the steps of a real drag. The position is set between start and end, because
            // the end decides where the piece stays.
            void Drop(Vector3 at)
            {
                piece.Object.Send("OnDragStart");
                piece.Object.Position = board.ToWorld(at);
                piece.Object.Send("OnDragEnd");
            }
        }

        // The fourth piece completes the picture, which hides the board. A press on the mask then
        // closes the panel.
        Assert.False(board.ActiveInTree);
        panel.Find("Mask")!.GetComponent<Notices>()!.Click!(panel);
        host.Run(0.5f);
        Assert.Null(Control.GetUIObject(UIPanelID.UIPintuPanel));
    }

    private void StandAt(long place)
    {
        // A little to the side of the place, not on it. Single throws unless exactly one place has
        // this number.
        Hero.Position = World.FindComponents<TaskCollectPoint>().Single(point => point.collectID == place).Object.Position + new Vector3(0.6f, 0, 0);
        // Tells the gathering which place is meant; standing near it isn't enough.
        Tasks.taskAutoTraceID = place;
        host.Run(0.2f);
    }

    private void Speak(string line, bool isLast)
    {
        Tasks.CurrentShowDialogItem = new DialogItem { msId = 501, isLast = isLast, modelType = 1, npcId = Marsh };
        (Tasks.isSmalltalk, Tasks.npcid) = (false, Marsh);
        // The item, the speaker and the text have to be set before the panel opens or refreshes,
        // since it reads them from the task manager.
        Tasks.contonts = [line];
        // An open dialogue goes on with the new line, as when the server answers; only without one
        // is it opened.
        if (Control.GetUI<UIDialogue>(UIPanelID.UIDialogue) is { } open)
            open.RefreshDialogueData();
        else
            Control.ShowGUI(UIPanelID.UIDialogue, EnumOpenUIType.HalfOrChild, false, null);
        host.Run(0.1f);
    }

    private static T Child<T>(string name) where T : Component => Control.GetUIObject(UIPanelID.UIDialogue)!.Find(name)!.GetComponent<T>()!;

    private void Touch()
    {
        Child<Notices>("Next").Click!(Hero);
        // One frame lets the dialogue act on the touch before anything is checked.
        host.Frame();
    }
}
