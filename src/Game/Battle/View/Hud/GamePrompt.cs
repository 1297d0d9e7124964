using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a battle tells at once: at its start what it is about, with a countdown while it stands still; later that somebody
/// who is to be guarded is under attack.
/// </summary>
public sealed class GamePrompt : Component
{
    private const float SignHeight = 44;
    private const float WarningSeconds = 2, ChangeSeconds = 3;

    /// <summary>The red edge of the screen.</summary>
    public SceneObject bloodScreen;

    /// <summary>What the banner says, as a picture.</summary>
    public Sprite sPrompt;

    public SceneObject tTween;
    public FadeTween mask;
    public Label delay;
    public FadeTween tweenAlpha;
    public SceneObject esGold;

    /// <summary>The hero has fallen: who the player is now, as a face and in words.</summary>
    public SceneObject change;
    public Sprite changeFace;
    public Label changeFallen, changeNow;

    /// <summary>The player's bell: golden as long as it is heard, grey while it sleeps.</summary>
    public SceneObject bell;
    public Sprite bellAwake;
    public Sprite bellPicture;

    private float bellSince, bellSeconds;

    /// <summary>Seconds for which the banner stands.</summary>
    public float promptTimer = 3;

    /// <summary>No dialogue of the escape is running.</summary>
    public bool esDialogueControl = true;

    private IDisposable? pause;
    private float gameDuration;
    private bool isDelay;

    public void StartGamePrompt(int type)
    {
        isDelay = false;
        if (BattleKind.Of((SceneType)type).Sign is not { } sign)
            return;
        isDelay = true;
        ShowSign(sign);
        ShowWords(false);
        sPrompt.UseNaturalSize();
        sPrompt.Resize(sPrompt.Width * SignHeight / Math.Max(1, sPrompt.Height), SignHeight);
        if (BattleKind.Running.HasWard && StoryRules.IsEarlyOrdinary && !GameLibrary.autoMode)
        {
            ClosePrompt(); // the cart waits for whoever drives it, and the corner says so: nobody has to count
            return;
        }

        gameDuration = Time.RealSeconds;
        delay.Object.Active = true;
        tTween.Active = true;
        mask.Object.Active = true;
        if (!BattleKind.Running.GoesOnBehindSign)
            pause ??= Time.Pause();
        Count();
    }

    /// <summary>Somebody was hit: the screen's edge turns red, and for those who are guarded the banner says so.</summary>
    public void SwitchBloodScreen(bool b, bool isPlayer, int sceneType)
    {
        bloodScreen.Active = b;
        if (bloodScreen.GetComponent<FadeTween>() is { } tween)
            tween.Replay();

        foreach (var child in bloodScreen.Children)
            child.Active = false;
        if (!isPlayer)
        {
            if (b != tTween.Active && Headlines.IsFree)
            {
                Headlines.Take(tTween, WarningSeconds);
                ShowSign(BattleKind.Of((SceneType)sceneType).Warning ?? sPrompt.SpriteName);
                tTween.Active = true;
            }

            CancelCalls(ClosePromptTween);
            CallLater(ClosePromptTween, WarningSeconds);
        }

        CancelCalls(CloseBloodScreen);
        CallLater(CloseBloodScreen, WarningSeconds);
    }

    /// <summary>Somebody large is coming, and there is only one thing to do, until the player does it.</summary>
    public void ShowRun(float seconds) => MomentCall.Shout(TI18N.GetLang("RunNow").Replace("{0}", (SceneBaseManager.instance.Alive()?.RunsTo is null ? Key.W : Key.D).ToString(), StringComparison.Ordinal), seconds, static () => EasyTouchMove.instance.Alive() is not { isPress: true });

    /// <summary>The player's hero has fallen, and another goes on.</summary>
    public void ShowChange(CharacterState fallen, CharacterState next)
    {
        ShowWho("HeroIsDown", "GoesOnForYou", next, next);
        SwitchBloodScreen(true, true, 0);
    }

    /// <summary>The player's own hero has been helped up.</summary>
    public void ShowBack(CharacterState hero, CharacterState? helper) => ShowWho("HeroIsUp", "ThanksTo", helper.Alive() ?? hero, hero);

    /// <param name="news">What has happened to the player, who is called by no other name than "you".</param>
    /// <param name="thanks">What is said of a friend.</param>
    private void ShowWho(string news, string thanks, CharacterState friend, CharacterState next)
    {
        if (next.CharData is not HeroData hero)
            return;
        (changeFace.Atlas, changeFace.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), hero.heroSkin?.iconName ?? "");
        changeFallen.Text = TI18N.GetLang(news);
        changeNow.Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(thanks), friend.CharData?.attrNode?.name ?? "");
        Headlines.Take(change, ChangeSeconds);
        change.Active = true;
        foreach (var tween in change.GetComponents<Tween>())
            tween.Replay();

        CancelCalls(HideChange);
        CallLater(HideChange, ChangeSeconds);
    }

    /// <summary>The player hears their bell. Its gold tells how long that lasts; what it does one sees, and reads where it says what there is to do (<see cref="DeedLine"/>): nothing hides those who have to do it.</summary>
    /// <param name="number">Which one; 0 only snores.</param>
    public void ShowBell(float seconds, int number)
    {
        var isAsleep = number == 0;
        bellPicture.Object.Active = !isAsleep;
        if (!isAsleep)
            bellPicture.SpriteName = BellDeed.Icon(number);
        else
            Headlines.Take(bell, seconds);
        (bellSince, bellSeconds, bellAwake.Object.Active, bell.Active) = (Time.Seconds, seconds, !isAsleep, true);
    }

    public void HideBell() => bell.Active = false;

    public void ClosePromptTween() => tTween.Active = false;

    public void CloseBloodScreen() => bloodScreen.Active = false;

    /// <summary>The banner goes, and the battle is the player's.</summary>
    public void ClosePrompt()
    {
        tTween.Active = false;
        mask.Object.Active = false;
        foreach (var tween in tTween.GetComponents<Tween>())
            tween.Enabled = false;
        (tweenAlpha.From, tweenAlpha.To, tweenAlpha.Repeat) = (0.9f, 0.4f, TweenRepeat.PingPong);
        tweenAlpha.Enabled = true;
        ShowWords(true);
    }

    protected override void OnFrame()
    {
        if (bell.Active && (bellAwake.Fill = 1 - (Time.Seconds - bellSince) / bellSeconds) <= 0)
            HideBell();
        if (gameDuration <= 0)
            return;
        Count();
        if (Time.RealSeconds - gameDuration <= promptTimer)
            return;
        gameDuration = 0;
        EndPause();
        delay.Object.Active = false;
        foreach (var tween in tTween.GetComponents<Tween>())
            tween.Enabled = true;
        mask.Enabled = true;
        CallLater(ClosePrompt, 0);
    }

    /// <summary>Whoever leaves during the countdown takes the pause along.</summary>
    protected override void OnDestroyed() => EndPause();

    private void Count()
    {
        if (isDelay)
            delay.Text = Math.Max(1, (int)promptTimer - (int)(Time.RealSeconds - gameDuration)).ToString();
    }

    private void HideChange() => change.Active = false;

    private void EndPause()
    {
        pause?.Dispose();
        pause = null;
    }

    /// <summary>Some signs have words beside them, which bear their names.</summary>
    private void ShowSign(string sign)
    {
        sPrompt.SpriteName = sign;
        foreach (var words in tTween.Children)
        {
            if (words != sPrompt.Object)
                words.Active = words.Name == sign;
        }
    }

    private static void ShowWords(bool isShown)
    {
        if (SceneUIManager.instance.Alive()?.Words.Alive() is { } words)
            words.Object.Active = isShown;
    }
}

/// <summary>Tells during a battle what its stars are given for.</summary>
public sealed class UIPromptTip : Component
{
    /// <summary>One line for each star.</summary>
    public Label[] labels1;

    /// <summary>The one line of battles without stars.</summary>
    public Label labels2;

    public void RefreshDesUI(SceneNode? sceneNode)
    {
        if (BattleKind.Running.GoalOf(sceneNode) is { } goal)
        {
            ShowOne(goal);
        }
        else if (sceneNode is null)
        {
            return;
        }
        else
        {
            for (var i = 0; i < Math.Min(labels1.Length, sceneNode.star_describe.Count); i++)
                labels1[i].Text = HeroTeamScene.Asks(sceneNode, i);
            if (labels1.Length > 0 && labels1[0].Object.Parent is { } lines)
                lines.Active = true;
        }
    }

    private void ShowOne(string text)
    {
        labels2.Text = text;
        if (labels2.Object.Parent is { } line)
            line.Active = true;
    }
}
