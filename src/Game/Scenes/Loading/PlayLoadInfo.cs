/*
 * Sets up the login scene's texts when the component is created and publishes itself through the
 * static instance. PlayHintLabel is a routine that its caller has to start; it writes to the hint
 * label found during creation. Labels are optional throughout, and a missing one is skipped.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The first thing in the login scene: forgets the last player, brings the language into force, and gives hints.
/// </summary>
public sealed class PlayLoadInfo : Component
{
    private const int FirstHint = 100352;
    private const int Hints = 6;

    public static PlayLoadInfo? instance;

    public Label? tipLabel;
    public Label? versionLabel;

    private Label? hintLabel;

    public void SetLogoActiveFalse() => Object.Active = false;

    public void HideLoadInfoPanel()
    {
        if (hintLabel != null)
            hintLabel.Object.Active = false;
    }

    /// <summary>Shows one hint after the other.</summary>
    public IEnumerator PlayHintLabel()
    {
        // Texts 100352 to 100357 show for two seconds each, about twelve in all; then the label is
        // hidden and the round doesn't repeat.
        for (var i = 0; i < Hints; i++)
        {
            if (hintLabel != null)
                hintLabel.Text = TI18N.GetLang(FirstHint + i);
            yield return Wait.Seconds(2);
        }

        HideLoadInfoPanel();
    }

    protected override void OnCreated()
    {
        playerData.GetInstance().Dispose();
        // Has to precede the GetLang calls below, which would otherwise read texts before the
        // language is set.
        ChangeLanguage.InitLoad();
        instance = this;
        hintLabel = LabelAt("BG/HintLabel");
        if (versionLabel != null)
            versionLabel.Text = TI18N.GetLang(100359) + DataDefine.version;
        if (LabelAt("BG/LabelDesc") is { } description)
            description.Text = TI18N.GetLang(100358);
        if (LabelAt("BG/tipLabel") is { } tip)
            tip.Object.Active = true;
        if (tipLabel != null)
            tipLabel.Text = TI18N.GetLang(101504);
    }

    private Label? LabelAt(string path) => Object.Find(path)?.GetComponent<Label>();
}
