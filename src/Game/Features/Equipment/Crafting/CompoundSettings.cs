using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player lets the workshop combine, as the server last said. Colours count from 0 but where told.</summary>
[PerAccount]
public static class CompoundSettingInfo
{
    /// <summary>So many pieces of each kind of gear are kept.</summary>
    public static int compoundEquipSaveIndex;

    /// <summary>Colours that are combined in one go.</summary>
    public static List<int> compoundEquipSetIndex = [];
    public static List<int> compoundMaterialSetIndex = [];

    /// <summary>Colours that are listed and added, from 1; none stands for all.</summary>
    public static List<int> compoundEquipOneKeyAddScreen = [];
    public static List<int> compoundMaterialOneKeyAddScreen = [];

    /// <summary>The toggles that are on.</summary>
    internal static List<int> Chosen(Toggle[] toggles) => [.. Enumerable.Range(0, toggles.Length).Where(i => toggles[i].IsOn)];
}

/// <summary>Which gear is combined in one go, and how much of each kind is kept. Closing it saves the choices.</summary>
public sealed class CompoundSettingModel : Component
{
    /// <summary>The colours above blue are chosen anew each time.</summary>
    private const int FirstPrecious = 3;

    public Toggle[] singleToggles = [];
    public Toggle[] toggles = [];
    public GUISingleButton closeBtn;

    protected override void OnCreated() => closeBtn.onClick = () => Object.Parent!.Active = false;

    protected override void OnEnabled()
    {
        for (var i = 0; i < singleToggles.Length; i++)
            singleToggles[i].IsOn = i == CompoundSettingInfo.compoundEquipSaveIndex;
        for (var i = 0; i < toggles.Length; i++)
        {
            toggles[i].IsOn = i < FirstPrecious && CompoundSettingInfo.compoundEquipSetIndex.Contains(i);
            if (i >= FirstPrecious)
                toggles[i].Object.Active = CompoundCtrl.IsReleased(i + 2);
        }
    }

    protected override void OnDisabled()
    {
        var kept = Math.Max(0, Array.FindLastIndex(singleToggles, static toggle => toggle.IsOn));
        var colours = CompoundSettingInfo.Chosen(toggles);
        var sender = ClientSendDataMgr.GetSingle().GetCompoundSend();
        sender.SendComposeSettingSet(CompoundType.CompoundEquip, colours, kept);
        (CompoundSettingInfo.compoundEquipSaveIndex, CompoundSettingInfo.compoundEquipSetIndex) = (kept, colours);
        sender.SendGetComposeSetting(CompoundType.CompoundEquip);
    }
}

/// <summary>Which materials are combined in one go. Closing it saves the choices.</summary>
public sealed class CompoundMatSettingModel : Component
{
    public Toggle[] toggles = [];
    public GUISingleButton closeBtn;

    protected override void OnCreated() => closeBtn.onClick = () => Object.Active = false;

    protected override void OnEnabled()
    {
        for (var i = 0; i < toggles.Length; i++)
            toggles[i].IsOn = CompoundSettingInfo.compoundMaterialSetIndex.Contains(i);
    }

    protected override void OnDisabled()
    {
        var colours = CompoundSettingInfo.compoundMaterialSetIndex = CompoundSettingInfo.Chosen(toggles);
        var sender = ClientSendDataMgr.GetSingle().GetCompoundSend();
        sender.SendComposeSettingSet(CompoundType.CompoundMaterial, colours, 0);
        sender.SendGetComposeSetting(CompoundType.CompoundMaterial);
    }
}

/// <summary>The colours that the list shows and that are added by themselves.</summary>
public sealed class EquipFilterModel : Component
{
    private const int FirstColour = 101410;

    public Label label1, label2, label3, label4, label5;
    public Label titleLabel;
    public Label tipLabel;
    public RootContext View;
    public GUISingleButton closeBtn;
    public Toggle[] toggles = [];

    private readonly EquipFilterContext m_Context = new();

    /// <summary>There is nothing to bind yet.</summary>
    public sealed class EquipFilterContext : DataContext;

    private static CompoundType Kind => CompoundCtrl.Instance!.compoundType;

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        closeBtn.onClick = Close;
    }

    protected override void OnEnabled()
    {
        if (CompoundCtrl.Instance.Alive() is not { } page)
            return;
        page.ClearSelectItems();
        if (Kind == CompoundType.CompoundEquip)
            Open(101404, CompoundSettingInfo.compoundEquipOneKeyAddScreen, CompoundSettingInfo.compoundMaterialOneKeyAddScreen);
        else if (Kind == CompoundType.CompoundMaterial)
            Open(101407, CompoundSettingInfo.compoundMaterialOneKeyAddScreen, CompoundSettingInfo.compoundEquipOneKeyAddScreen);
    }

    protected override void OnDestroyed()
    {
        CompoundSettingInfo.compoundEquipOneKeyAddScreen = [];
        CompoundSettingInfo.compoundMaterialOneKeyAddScreen = [];
    }

    /// <param name="title">The tip and what follows a colour's name come behind it.</param>
    private void Open(int title, List<int> chosen, List<int> other)
    {
        other.Clear();
        titleLabel.Text = TI18N.GetLang(title);
        tipLabel.Text = TI18N.GetLang(title + 1);
        Label[] captions = [label1, label2, label3, label4, label5];
        for (var i = 0; i < captions.Length; i++)
            captions[i].Text = TI18N.GetLang(FirstColour + i) + TI18N.GetLang(title + 2);
        for (var i = 0; i < toggles.Length; i++)
            toggles[i].IsOn = chosen.Count == 0 || chosen.Contains(i + 1);
    }

    private void Close()
    {
        Object.Parent!.Active = false;
        if (Kind == CompoundType.CompoundDebris)
            return;
        List<int> chosen = [.. CompoundSettingInfo.Chosen(toggles).Select(static i => i + 1)];
        if (Kind == CompoundType.CompoundEquip)
            CompoundSettingInfo.compoundEquipOneKeyAddScreen = chosen;
        else
            CompoundSettingInfo.compoundMaterialOneKeyAddScreen = chosen;
        CompoundCtrl.Instance!.ScreenEquip([.. toggles.Select(static toggle => toggle.IsOn)]);
    }
}
