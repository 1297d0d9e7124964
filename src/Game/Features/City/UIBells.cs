using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The words under what one sees on the square after a victory (<see cref="Homecoming"/>). It passes by itself, or at a touch.</summary>
public sealed class UIBells : GUIBase
{
    public Label title, home;
    public SceneObject words;
    public StillOut stillOut;

    /// <summary>What somebody there says, over their head.</summary>
    public Sprite plate;
    public Label speech;
    private const float Edge = 20;

    /// <summary>Takes the touch that is enough of it: on the ground it would lead the hero away.</summary>
    public GUISingleButton mask;

    /// <summary>How long the words stay where nothing is seen with them.</summary>
    private const float Alone = 3;

    /// <summary>Who has just touched a page away didn't mean this.</summary>
    private const float Unasked = 0.9f;

    /// <summary>The moment for which all the guests were brought home isn't touched away before one has read what it is.</summary>
    private const float UntilRead = 1.8f;

    /// <summary>Where all of a chapter stand together, the words are in the sky: below, they would lie on faces.</summary>
    private const float IntoSky = 544;

    private Homecoming? shown;
    private float begun;

    public override UIPanelID GetUIKey() => UIPanelID.UIBells;

    /// <param name="uiParams">None, or a level's number, to see what its victory brought.</param>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [string text] && int.TryParse(text, out var level))
        {
            Bells.Remember(level);
            TownBells.Instance.Alive()?.Object.DestroyNow();
            TownBells.HangUp();
        }

        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        mask.onClick = () =>
        {
            var left = (Bells.IsNewlyAwake ? (shown.Alive()?.Words ?? 0) + UntilRead : Unasked) - (Time.RealSeconds - begun);
            if (left > 0 && !Bells.IsNewlyAwake && !StoryWay.IsHurried)
                return;
            mask.onClick = null; // one press is enough: it goes as soon as it can have been read
            StoryWay.Hurry();
            CallLaterInRealTime(Close, Math.Max(0, left));
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        words.LocalPosition = Vector3.UnitY * (Bells.IsNewlyAwake ? IntoSky : 0);
        var levels = Bells.Chapter?.ordinary ?? [];
        var count = Bells.HomeOf(levels);
        if (Bells.IsNewlyAwake)
        {
            title.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : string.Format(TI18N.GetLang("PrizeBell"), Bells.Stirred);
            home.Text = Bells.Ring ? TI18N.GetLang("bells_tide") : string.Format(TI18N.GetLang("bells_hum"), BellDeed.Tell(Bells.Stirred));
        }
        else
        {
            title.Text = string.Format(TI18N.GetLang("bells_guest"), Bells.Guest).Replace(", The ", ", ", StringComparison.Ordinal);
            home.Text = Bells.TellStirring() ?? string.Format(TI18N.GetLang("bells_home"), Bells.Chapter?.MapName, count, levels.Length);
        }

        stillOut.Show(Bells.Stirred);
        UIDialogue.ShowTown(false);
        shown.Alive()?.Object.DestroyNow();
        (shown, begun) = (Homecoming.Begin(), Time.RealSeconds);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var age = Time.RealSeconds - begun;
        words.Active = age >= (shown.Alive()?.Words ?? 0);
        Speak(shown.Alive()?.Speech(age));
        if (age >= (shown.Alive()?.Length ?? Alone))
            Close();
    }

    private void Speak((Vector3 Over, string Words)? said)
    {
        var bubble = speech.Object.Parent!;
        bubble.Active = said is not null;
        if (said is not { } line)
            return;
        bubble.Position = BattleUtil.WorldToScreenPoint(line.Over);
        speech.Text = line.Words;
        plate.Resize(speech.PrintedSize.X + 2 * Edge, speech.PrintedSize.Y + Edge);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        Bells.See();
        if (shown.Alive() is { } seen)
            seen.Leave();
        else
            UIDialogue.ShowTown(true);
    }

    private void Close() => Control.HideGUI(GetUIKey());
}

/// <summary>The nine in small: golden as far as each has woken, and who still sleeps beside the next.</summary>
public sealed class BellRow : Component
{
    public List<Sprite> awake = [];
    public Label count;

    /// <summary>A bell is narrow at both ends: one sees the first guest's gold, and the last one's grey.</summary>
    private const float Rim = 0.18f, Crown = 0.82f;

    protected override void OnEnabled()
    {
        count.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : Bells.TellStirring() ?? string.Format(TI18N.GetLang("bells_awake"), Bells.Awake);
        foreach (var (i, bell) in awake.Index())
            bell.Fill = FillOf(i + 1);
    }

    internal static float FillOf(int bell) => Bells.ShareOf(bell) is > 0 and < 1 and var share ? float.Lerp(Rim, Crown, share) : Bells.ShareOf(bell);
}

/// <summary>The faces of all in a chapter, grey as long as they aren't home, and what its bell does.</summary>
public sealed class StillOut : Component
{
    private const float Waits = 0.75f;

    public Sprite deed;
    public List<Sprite> faces = [];

    /// <summary>The template's place for a face, and for all of them.</summary>
    private const float Cell = 37, Row = 370, Begins = -160, Largest = 56;

    /// <param name="isShort">Only who is still missing: the fewer, the larger.</param>
    public void Show(int bell, bool isShort = false)
    {
        Object.Active = bell is > 0 and <= Bells.Count;
        if (!Object.Active)
            return;
        deed.SpriteName = BellDeed.Icon(bell);
        var guests = Bells.AllOf(bell).Where(guest => !isShort || !guest.IsHome).ToArray();
        var width = Math.Min(Largest, Row / Math.Max(1, guests.Length));
        foreach (var (i, face) in faces.Index())
        {
            face.Object.Active = i < guests.Length;
            if (i >= guests.Length)
                continue;
            (face.Atlas, face.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), guests[i].IsHome ? OldGuests.NameAtHome(guests[i].Face) : guests[i].Face);
            if (isShort)
                (face.Object.LocalScale, face.Object.LocalPosition) = (new Vector3(width / Cell), new Vector3(Begins + width * (i + 0.5f), 0, 0));
            (face.Grey, face.Alpha) = (!guests[i].IsHome, guests[i].IsHome ? 1 : Waits);
        }
    }
}

/// <summary>The bell that wakes next, and whom it still waits for: on the day's card from the first fight on, and on the square once somebody is home: then one knows what it is for.</summary>
public sealed class NextBell : Component
{
    public Label words;
    public StillOut stillOut;

    /// <param name="isRoom">Somebody who plays doesn't read anything else there.</param>
    public void Show(bool isRoom)
    {
        Object.Active = isRoom && Bells.Next > 0;
        words.Text = Bells.TellStirring() ?? "";
        stillOut.Show(Bells.Next, isShort: true);
    }
}
