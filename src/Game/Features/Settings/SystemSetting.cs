/*
 * Binds the controls of the settings panel to the values kept in serverMgr. Init wires each
 * control through AddSwitch, AddSlider, AddVoice or AddQualities, which get the matching getter
 * and setter as delegates. A change is passed to the audio controller, where there is something to
 * apply, and to the setter. The first three helpers also add an action to refreshes, and
 * ShowHandler runs them all to bring the controls back in line with the kept values. The quality
 * toggles are set once, in Init.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The player's choices for sound, picture and language. Each acts at once and is kept at once; each time it is shown, the
/// panel shows what is kept.
/// </summary>
public sealed class SystemSetting : GUIBase
{
    private const string Sounds = "ScrollView/Grid/SetSound/";
    private const string Voices = "ScrollView/Grid/Voice/";
    private const string Pictures = "ScrollView/Grid/SetVideo/ToggleGroup/Checkbox0";

    private const float NoticeSeconds = 0.5f;

    /// <summary>What the toggles stand for, in their order: low, medium, high, automatic.</summary>
    private static readonly int[] Qualities = [1, 2, 3, 0];

    public static SystemSetting? Instance;

    public Label languageTitle;
    public Label languageTip;
    public Label languageLabel;
    public GUISingleButton languageBtn;
    public GUISingleButton afficheBtn;
    public GUISingleButton changeAccountBtn;

    /// <summary>Tells for a moment that the picture quality has changed.</summary>
    public SceneObject noticeObj;
    public Label noticeLabel;

    /// <summary>
    /// Filled once in Init and run at every ShowHandler; a new control that should follow the kept
    /// values needs its own entry.
    /// </summary>
    private readonly List<Action> refreshes = [];

    private static serverMgr Kept => serverMgr.GetInstance();

    public override UIPanelID GetUIKey() => UIPanelID.SystemSetting;

    /// <summary>Names a language in itself.</summary>
    public void SetShowLanguage(LanguageType type) => languageLabel.Text = type switch
    {
        LanguageType.english => "English",
        LanguageType.vietnam => "Tiếng Việt",
        LanguageType.arabic => "العربية",
        LanguageType.polish => "Polski",
        LanguageType.cChinese => "繁體中文",
        _ => "简体中文",
    };

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
    }

    protected override void Init()
    {
        base.Init();
        SetShowLanguage(DataDefine.languageType);
        languageTitle.Text = TI18N.GetLang(102458);
        languageTip.Text = TI18N.GetLang(102459);
        languageBtn.text = TI18N.GetLang(102460);
        languageBtn.onClick = OnLanguageClick;
        afficheBtn.onClick = OnNewsClick;
        changeAccountBtn.onClick = OnAccountClick;
        PlaceButtons();

        var audio = AudioController.Instance;
        // For the switches true means off: the getters are read as mute flags. Voice has no apply
        // step, so its switch and slider merely keep the value.
        AddSwitch("YinyueSwitch", () => Kept.GetGameMusic(), Kept.SetGameMusic, audio.Mute);
        AddSwitch("YinxiaoSwitch", () => Kept.GetGameSoundEffect(), Kept.SetGameSoundEffect, audio.SoundMute);
        AddSwitch("VoiceSwitch", () => Kept.GetVoice(), Kept.SetVoice, null);
        AddSlider("BgSound", () => Kept.GetBgVolume(), Kept.SetBgVolume, audio.Volume);
        AddSlider("GameSound", () => Kept.GetGameVolume(), Kept.SetGameVolume, audio.SoundVolume);
        AddSlider("VoiceGameSound", () => Kept.GetVoiceVolume(), Kept.SetVoiceVolume, null);
        AddVoice("WorldSwitch", () => Kept.GetWorldVoice(), Kept.SetWorldVoice);
        AddVoice("UnionSwitch", () => Kept.GetUnionVoice(), Kept.SetUnionVoice);
        AddVoice("TeamSwitch", () => Kept.GetTeamVoice(), Kept.SetTeamVoice);
        AddQualities();
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        foreach (var refresh in refreshes)
            refresh();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // If a newer panel has already taken the field, the end of the older one must not clear
        // it.
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    /// <summary>One publisher lets players change the account here.</summary>
    private void PlaceButtons()
    {
        var canChange = DataDefine.platformType is PLATFOEMTYPE.Brisanne or PLATFOEMTYPE.Sevrin;
        changeAccountBtn.Object.Active = canChange;
        changeAccountBtn.Object.LocalPosition = new(154, -313, 0);
        // The news button moves aside when the account button stands next to it, and otherwise
        // sits further right.
        afficheBtn.Object.LocalPosition = new(canChange ? -32.4f : 60.7f, -313, 0);
    }

    /// <summary>
    /// A missing path or component stops Init with the path in the message, instead of failing
    /// later at a click.
    /// </summary>
    private T Part<T>(string path) where T : Component =>
        Object.Find(path)?.GetComponent<T>() ?? throw new InvalidOperationException($"{Name} lacks {path}");

    /// <summary>The knob slides out while the sound is off.</summary>
    private void AddSwitch(string name, Func<bool> isMute, Action<bool> keep, Action<bool>? apply)
    {
        var knob = Part<Tween>(Sounds + name + "/Slecte");
        Part<GUIComponentBase>(Sounds + name).onComponentClick = () =>
        {
            // When sound is on, isMute gives false, so mute becomes true: the knob plays forwards,
            // and true is applied and kept. The next click reverses it all.
            var mute = !isMute();
            knob.Play(backwards: !mute);
            apply?.Invoke(mute);
            keep(mute);
        };
        refreshes.Add(() =>
        {
            // On showing, the knob should jump, not slide. Its duration is set to 0, the tween is
            // sampled at its end for mute (1) or its start for sound (0), and the duration is put
            // back so that later clicks slide again.
            var seconds = knob.Seconds;
            knob.Seconds = 0;
            knob.Play(backwards: !isMute());
            knob.Sample(isMute() ? 1 : 0);
            knob.Seconds = seconds;
        });
    }

    private void AddSlider(string name, Func<float> volume, Action<float> keep, Action<float>? apply)
    {
        var slider = Part<Slider>(Sounds + name);
        refreshes.Add(() =>
        {
            slider.Value = volume();
            // Showing the panel also applies the kept volume, not just the slider's position.
            apply?.Invoke(volume());
        });
        // The first value is set before Changed is assigned, so it is not taken for a choice by
        // the player.
        slider.Value = volume();
        slider.Changed = value =>
        {
            apply?.Invoke(value);
            keep(value);
        };
    }

    /// <summary>The mark is seen while voices of a channel are played.</summary>
    private void AddVoice(string name, Func<bool> isMute, Action<bool> keep)
    {
        var mark = Part<Sprite>(Voices + name + "/Slecte").Object;
        Part<GUISingleButton>(Voices + name).onClick = () =>
        {
            // The new value is kept first; the next line reads it back through isMute, so the
            // order matters.
            keep(!isMute());
            mark.Active = !isMute();
        };
        refreshes.Add(() => mark.Active = !isMute());
    }

    private void AddQualities()
    {
        for (var i = 0; i < Qualities.Length; i++)
        {
            // The handler needs its own copy. It would otherwise share i, which is 4 after the
            // loop and outside Qualities. Checkbox01 stands for 1 and Checkbox04 for 0.
            var quality = Qualities[i];
            var toggle = Part<Toggle>(Pictures + (i + 1));
            // Showing the kept choice must not run ChooseQuality, so the toggle is told to stay
            // silent and has no handler yet.
            toggle.Set(Kept.GetVideoNum() == quality, tell: false);
            toggle.Changed = isOn =>
            {
                // A toggle going off reports too, and its quality must not be chosen.
                if (isOn)
                    ChooseQuality(quality);
            };
        }
    }

    private void ChooseQuality(int quality)
    {
        // Compared before the new number is kept; afterwards the two would be equal and the notice
        // would never appear.
        var isNew = Kept.GetVideoNum() != quality;
        Kept.SetVideoNum(quality);
        PictureSetting.Apply();
        if (!isNew)
            return;
        noticeLabel.Text = TI18N.GetLang(110521);
        noticeObj.Active = true;
        Loom.QueueOnMainThread(_ =>
        {
            // The panel may be gone when the half second is over.
            if (noticeObj != null)
                noticeObj.Active = false;
        }, null, NoticeSeconds);
    }

    private static void OnLanguageClick()
    {
        if (DataDefine.isSinglelanguage)
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(102123)]);
        else if (ChangeLanguagePanel.Instance.Alive() is { } open)
            open.ShowPanel();
        else
            Control.ShowGUI(UIPanelID.ChangeLanguagePanel);
    }

    private static void OnNewsClick()
    {
        // Both lists need at least one entry; if either is empty, or there is no living SDK
        // manager, the player gets a tip instead.
        if (SDKMgr.Instance.Alive() is { allNotice.Count: > 0, allNoticeTypes.Count: > 0 })
            Control.ShowGUI(UIPanelID.UIGameAffiche);
        else
            Control.Tip(101539);
    }

    private static void OnAccountClick() => UIPopUp.Instance.InitUI("\n" + TI18N.GetLang(101540), UIPopupType.EnSureAndCancel,
        TI18N.GetLang(101541), TI18N.GetLang(101542), static () =>
        {
            SDKMgr.Instance.Alive()?.OnProfileSignOff();
            SDKMgr.Instance.Alive()?.LogOut();
        }, null, 0);
}
