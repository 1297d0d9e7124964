/*
 * Floats two heads over a townsperson, a name and a speech bubble, and keeps them placed on the
 * screen. Setting NPCID loads the name and the lines to say. OnCreated makes both heads and hides
 * them; OnLateFrame then runs ShowHeadTip before it settles the name, because the name gives way
 * to an open bubble. showtime is the one clock for silence and speech, and strheadtip holds the
 * line chosen for the next bubble.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Somebody in town: their name stands over them, and who comes close hears what is on their mind.</summary>
public sealed partial class TaskNPC : Component
{
    private const string NameTemplate = "Prefab/UIPanel/NpcHeadTip";
    private const string BubbleTemplate = "Prefab/UIPanel/NpcHeadQipao";

    /// <summary>How near the player must be to hear them.</summary>
    private const float Earshot = 2;

    private const float SilentSeconds = 7;
    private const float FirstSilence = 2;

    /// <summary>A line stays at least so long, and as long as it takes to read.</summary>
    private const float ShortestLine = 2;
    private const float SecondsALetter = 0.06f;

    private const float HeadOfScale = 0.8f * 0.9f;
    private const float OverHead = 0.08f;
    private const float NameOverHead = 0.01f;
    private const float BubbleOverHead = 0.15f;

    private const float LookPeriod = 0.2f;

    private readonly List<string> contonts = [];
    private SceneObject? npcHeadQipaoObj;
    private SceneObject? npcNameObj;
    private string npcName = "";
    private string strheadtip = "";
    /// <summary>
    /// The clock runs from 0 to 7 in silence and beyond 7 while a line stands, so a start at 7 - 2
    /// = 5 lets the first line come after two seconds.
    /// </summary>
    private float showtime = SilentSeconds - FirstSilence;
    private long npcid;

    /// <summary>A button of the screen lies where the name would stand.</summary>
    private bool isCovered;

    /// <summary>The person's row.</summary>
    public long NPCID
    {
        get => npcid;
        set
        {
            npcid = value;
            // Emptied before the lookup, so that an id without a row leaves no lines of the former
            // person to be said.
            contonts.Clear();
            if (DatasManager.Instance.GetData<NpcData>(value) is not { } row)
                return;
            npcName = FerrowUtil.GetLanguageConfigValue(row.name);
            contonts.AddRange(FerrowUtil.GetLanguageConfigValue(row.info).Split('|', StringSplitOptions.RemoveEmptyEntries));
            ChooseLine();
            if (npcNameObj != null)
                npcNameObj.GetComponent<Label>()!.Text = npcName;
        }
    }

    /// <summary>
    /// Compares squares, 4 against the squared distance, which spares a root. Exactly 2 away is not
    /// heard, nor is anything without a living player.
    /// </summary>
    private bool IsHeard => CharacterManager.playerCS.Alive() is { } player
        && Vector3.DistanceSquared(player.Object.Position, Object.Position) < Earshot * Earshot;

    /// <summary>Shows whether a task can be taken here or handed in.</summary>
    public void SetTaskState(TaskProgress taskProgress) => NotYet.Built("TaskNPC.SetTaskState");

    protected override void OnCreated()
    {
        npcHeadQipaoObj = CharacterManager.MakeHead(BubbleTemplate, Object.Name + "_HeadTip");
        npcNameObj = CharacterManager.MakeHead(NameTemplate, Object.Name + "_Name");
        Hide();
        // isCovered may be up to a fifth of a second old when OnLateFrame reads it.
        CallEvery(LookForButtons, LookPeriod, LookPeriod);
    }

    protected override void OnLateFrame()
    {
        var isSeen = BattleUtil.IsInView(Object.Position);
        ShowHeadTip(isSeen);
        if (npcNameObj == null)
            return;
        npcNameObj.Active = isSeen && !isCovered && !(npcHeadQipaoObj != null && npcHeadQipaoObj.Active);
        if (isSeen)
            npcNameObj.Position = HeadPoint(NameOverHead);
    }

    /// <summary>
    /// A pooled person keeps both heads for the next use; they go in OnDestroyed.
    /// </summary>
    protected override void OnReturnedToPool() => Hide();

    protected override void OnDestroyed()
    {
        if (npcHeadQipaoObj != null)
            npcHeadQipaoObj.Destroy();
        if (npcNameObj != null)
            npcNameObj.Destroy();
    }

    private void LookForButtons() => isCovered = CharacterManager.IsHeadCovered(HeadPoint(NameOverHead));

    private void ShowHeadTip(bool isSeen)
    {
        if (npcHeadQipaoObj == null || contonts.Count == 0)
            return;
        showtime += Time.Delta;
        // A line of 50 letters gets 3 seconds, so end is 10. Up to 33 letters need less than the
        // minimum of 2, and end is 9.
        var end = SilentSeconds + MathF.Max(ShortestLine, strheadtip.Length * SecondsALetter);
        // Either the time is up, or the person left the view while the bubble was open. Both ways
        // lead to a whole new silence.
        if (showtime > end || npcHeadQipaoObj.Active && !isSeen)
        {
            npcHeadQipaoObj.Active = false;
            showtime = 0;
            ChooseLine();
        }
        else if (showtime > SilentSeconds && !npcHeadQipaoObj.Active)
        {
            // Nobody begins to talk before somebody listens.
            showtime = SilentSeconds;
            if (isSeen && IsHeard)
                npcHeadQipaoObj.GetComponent<HeadBubble>()!.Say(strheadtip);
        }

        npcHeadQipaoObj.Position = HeadPoint(BubbleOverHead);
    }

    /// <summary>
    /// At a scale of 1 the name's point lies 0.72 + 0.08 + 0.01 = 0.81 above the person's position,
    /// the bubble's 0.95. The 0.72 grows with the scale, the gaps don't.
    /// </summary>
    private Vector3 HeadPoint(float above) =>
        BattleUtil.WorldToScreenPoint(Object.Position + new Vector3(0, Object.LocalScale.Y * HeadOfScale + OverHead + above, 0));

    private void ChooseLine() => strheadtip = contonts.Count > 0 ? contonts[Looks.Range(0, contonts.Count)] : "";

    private void Hide()
    {
        if (npcHeadQipaoObj != null)
            npcHeadQipaoObj.Active = false;
        if (npcNameObj != null)
            npcNameObj.Active = false;
    }
}
