using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Between two fights one looks up at the bells: how many are awake, and who has come home for it. It passes by itself, or at a touch.</summary>
public sealed class UIBells : GUIBase
{
    private const float Seconds = 2.3f, WithTheRule = 3.2f, Woken = 3.4f;

    /// <summary>In the first evening's first steps one is told how they wake.</summary>
    private const int Beginning = 2;

    public Label title, home, words;
    public GUISingleProgressBar part;

    /// <summary>Takes the touch that is enough of it: on the ground it would lead the hero away.</summary>
    public GUISingleButton mask;

    private ThirdCamera? camera;
    private float until;

    public override UIPanelID GetUIKey() => UIPanelID.UIBells;

    protected override void Init()
    {
        base.Init();
        mask.onClick = Close;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var (awake, chapter) = (Bells.Awake, Bells.Chapter);
        var levels = chapter?.ordinary ?? [];
        var count = Bells.HomeOf(levels);
        var isWhole = count == levels.Length;
        title.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : awake == Bells.Count ? TI18N.GetLang("bells_mute") : string.Format(TI18N.GetLang("bells_awake"), awake);
        home.Text = string.Format(TI18N.GetLang("bells_home"), chapter?.MapName, count, levels.Length);
        var isNew = awake == 0 && count <= Beginning;
        words.Text = Bells.Ring ? TI18N.GetLang("bells_tide") : isNew ? TI18N.GetLang("bells_rule") : isWhole && awake < Bells.Count ? TI18N.GetLang("bells_hum") : FerrowUtil.GetLanguageConfigValue(chapter?.map_name + "_2");
        part.InValue(count, Math.Max(levels.Length, 1));
        until = Time.RealSeconds + (isWhole ? Woken : isNew ? WithTheRule : Seconds);
        UIDialogue.ShowTown(false);
        camera = ThirdCamera.instance.Alive();
        AudioController.Instance.PlayUISound(isWhole ? "victory" : "confirm", false, true);
        Look();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Time.RealSeconds >= until)
            Close();
        else
            Look();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        TownBells.Instance.Alive()?.Rest();
        if (camera != null)
        {
            camera.Enabled = true;
            camera.Cut();
        }

        UIDialogue.ShowTown(true);
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void Look()
    {
        if (camera == null || TownBells.Instance.Alive() is not { } bells || camera.GetComponent<Camera>() is not { } eye)
            return;
        camera.Enabled = false;
        bells.Show(eye);
    }
}

/// <summary>The nine in small: golden as far as each has woken.</summary>
public sealed class BellRow : Component
{
    public List<Sprite> awake = [];
    public Label count;

    protected override void OnEnabled()
    {
        count.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : string.Format(TI18N.GetLang("bells_awake"), Bells.Awake);
        foreach (var (i, bell) in awake.Index())
            bell.Fill = Bells.ShareOf(i + 1);
    }
}
