using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whose buffs a row shows: those of one unit, or of whoever is being played.</summary>
public enum BuffIconManagerTargerPlayerType { CurrentHero, MainHero }

/// <summary>The buffs of one unit as a row of up to six icons, in the order in which they came. Pressed, it explains them.</summary>
public sealed class BuffIconMgr : Component
{
    private const int Most = 6;
    private const float FadeSeconds = 0.4f;
    private const string IconTemplate = "BuffIconItem", TipTemplate = "BuffIconTipItem";

    public BuffIconManagerTargerPlayerType mType;

    private readonly List<BuffIconItem> icons = [];
    private readonly List<SkillBuff> shown = [];
    private CharacterState? mCurrentCs;
    private bool isDue = true;
    private float presence;

    private static SceneObject? Tips => UIManyPeople.instance.Alive()?.Object.Find("BuffGrid");

    /// <summary>Shows this unit's buffs from now on.</summary>
    public void GetCharacterState(CharacterState? cs) => (mCurrentCs, isDue) = (cs, true);

    /// <summary>Shows the first of a unit's buffs that have a picture.</summary>
    public void RefreshCsBuffIcon(List<SkillBuff> list)
    {
        shown.Clear();
        foreach (var buff in list)
        {
            if (shown.Count < Most && buff.node is { buffIcon.Length: > 0 } && !Shows(buff.id))
                shown.Add(buff);
        }

        for (var i = 0; i < Math.Max(shown.Count, icons.Count); i++)
        {
            if (i == icons.Count && Make(IconTemplate, Object)?.GetComponent<BuffIconItem>() is { } made)
                icons.Add(made);
            if (i < icons.Count)
                icons[i].Init(shown.ElementAtOrDefault(i));
        }

        GetComponent<Layout>()?.LayOutLater();
    }

    /// <summary>Explains the icons as long as the finger lies on them.</summary>
    public void OnBuffIconDis(bool state)
    {
        if (Tips is not { } tips)
            return;
        tips.Active = state && shown.Count > 0;
        if (!tips.Active)
            return;
        tips.DestroyChildren();
        foreach (var buff in shown)
            Make(TipTemplate, tips)?.GetComponent<BuffIconTipItem>()?.Show(buff.node!);
        tips.GetComponent<Layout>()?.LayOutLater();
    }

    protected override void OnCreated()
    {
        if (GetComponent<GUISingleButton>() is { } button)
            button.onButtonPress += OnBuffIconDis;
        EventManager.Instance.AddListener<Evt_EntityAddBuff>(OnEntityBuffChanged);
        EventManager.Instance.AddListener<Evt_EntityRemoveBuff>(OnEntityRemoveBuff);
        EventManager.Instance.AddListener<Evt_EntityRefreshBuff>(OnEntityRefreshBuff);
        EventManager.Instance.AddListener<Evt_MainPlayerChanged>(OnMainPlayerChanged);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<Evt_EntityAddBuff>(OnEntityBuffChanged);
        EventManager.Instance.RemoveListener<Evt_EntityRemoveBuff>(OnEntityRemoveBuff);
        EventManager.Instance.RemoveListener<Evt_EntityRefreshBuff>(OnEntityRefreshBuff);
        EventManager.Instance.RemoveListener<Evt_MainPlayerChanged>(OnMainPlayerChanged);
    }

    /// <summary>A blow can change many buffs: the row follows once a frame.</summary>
    protected override void OnFrame()
    {
        // In the thick of a fight nobody reads them, and in the story nobody has to: bodies tell what one should know.
        presence = Maths.MoveTowards(presence, StoryRules.IsStory || FightTouch.IsInTheThick ? 0 : 1, Time.RealDelta / FadeSeconds);
        foreach (var icon in icons)
            icon.GetComponent<Widget>()!.Alpha = presence;
        if (!isDue)
            return;
        isDue = false;
        if (mType == BuffIconManagerTargerPlayerType.MainHero)
            mCurrentCs = UIManyPeople.instance != null ? null : CharacterManager.playerCS; // beside the portraits they are shown already
        RefreshCsBuffIcon(mCurrentCs == null ? [] : SkillBuffManager.GetInst().GetSkillBuffListByCs(mCurrentCs));
    }

    private static SceneObject? Make(string template, SceneObject parent) => Resource.CreatPrefabs(template, parent, default, null);

    private void OnEntityBuffChanged(Evt_EntityAddBuff e) => Note(e.EntityId);

    private void OnEntityRemoveBuff(Evt_EntityRemoveBuff e) => Note(e.EntityId);

    private void OnEntityRefreshBuff(Evt_EntityRefreshBuff e) => Note(e.EntityId);

    private void OnMainPlayerChanged(Evt_MainPlayerChanged e) => isDue |= mType == BuffIconManagerTargerPlayerType.MainHero;

    private void Note(long id)
    {
        var unit = mType == BuffIconManagerTargerPlayerType.MainHero ? CharacterManager.playerCS : mCurrentCs;
        isDue |= unit != null && unit.EntityId == id;
    }

    private bool Shows(long id)
    {
        foreach (var buff in shown)
        {
            if (buff.id == id)
                return true;
        }

        return false;
    }
}

/// <summary>The picture of a buff; its shade shrinks as the buff runs out.</summary>
public sealed class BuffIconItem : Component
{
    private const string Pictures = "Buffs";

    private Sprite? buffIcon, ring;
    private SkillBuff? buff;

    /// <summary>Shows a buff, or nothing.</summary>
    public void Init(SkillBuff? next)
    {
        buff = next;
        Object.Active = next is not null;
        if (next is null || buffIcon == null)
            return;
        buffIcon.Atlas = ResourceManager.Instance.GetUIAtlas(Pictures);
        buffIcon.SpriteName = next.node!.buffIcon;
    }

    protected override void OnCreated()
    {
        buffIcon = GetComponent<Sprite>();
        ring = Object.Find("cd").Alive()?.GetComponent<Sprite>();
    }

    protected override void OnFrame()
    {
        if (ring != null && buff?.cd is { Interval: > 0 } time)
            ring.Fill = 1 - time.Elapsed / time.Interval;
    }
}

/// <summary>A line that explains a buff.</summary>
public sealed class BuffIconTipItem : Component
{
    public Sprite? buffIcon;
    public Label? buffName, buffDesc;

    public void Show(SkillBuffNode row)
    {
        if (buffIcon != null)
            (buffIcon.Atlas, buffIcon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("Buffs"), row.buffIcon);
        if (buffName != null)
            buffName.Text = row.buffName;
        if (buffDesc != null)
            buffDesc.Text = row.desc;
    }
}
