using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Two pieces of gear, of which the player takes one: after the victory that brought them, or out of the bag. Who would wear each, and
/// what it does for them, stands beside it. After a victory it waits until one is taken: who touches beside them is still clicking through what came before. Out of the bag such a touch leaves the choice for later.
/// With the level's third star both are theirs: then one chooses which to wear oneself, and the other goes to a friend, or into the bag.
/// </summary>
public sealed class UIGearChoice : GearPage
{
    /// <summary>Then one looks at who wears it.</summary>
    private const float Admiring = 1.1f;

    /// <summary>So much larger is the picture of the piece that is tried on.</summary>
    private const float Tried = 1.18f;

    /// <summary>Who touches beside the pieces may still be at what came before.</summary>
    private const float UntilUnderstood = 5;

    /// <summary>So fast whoever tries something on turns to show it.</summary>
    private const float Turning = 7;

    public List<GearChoiceRow> rows = [];

    /// <summary>As high as what stands on it.</summary>
    public Sprite card;
    private const float Plain = 316, Hinted = 348, Chosen = 372, Replaces = 58;

    /// <summary>The button makes room for a second one.</summary>
    private const float BesideKeep = 74;

    /// <summary>What becomes of the other one.</summary>
    public Label hint;

    /// <summary>What comes off for the chosen piece, and what that did: nobody is to miss it only in the next fight.</summary>
    public Sprite old;
    public Label before;

    public Label title;

    /// <summary>Takes the chosen piece, and goes on. It isn't there before one is chosen: who presses on and on would take what they never read.</summary>
    public GUISingleButton takeBtn;

    /// <summary>The same, but what would come off stays on: one grows fond of a duck.</summary>
    public GUISingleButton keepBtn;

    private List<GearOption> options = [];
    private GearChoiceRow? taken, chosen, tried;

    /// <summary>Where the button stands right below the two.</summary>
    private Vector3 foot;
    private bool isBoth, keeps;
    private long tray;

    /// <summary>What one has read before lies there: whoever tries something on is seen down to their boots.</summary>
    private SceneObject? atFeet;

    public override UIPanelID GetUIKey() => UIPanelID.UIGearChoice;

    protected override bool Decides => true;

    protected override uint[] HearsOf => [MessageID.common_use_item_ret];

    /// <summary>It is theirs: on with it.</summary>
    public override void ReceiveData(uint messageID)
    {
        if (taken == null)
            return;
        if (playerData.GetInstance().GetItemCountById(taken.Option.Piece.Id) > 0)
            StartRoutine(Wear(taken));
        else
            taken = null; // refused: one may choose again
    }

    /// <summary>The tray, and what comes next.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        tray = uiParams is [long given, ..] ? given : GearChoice.Waiting ?? 0;
        then = uiParams?.ElementAtOrDefault(1) as Action;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        foreach (var row in rows)
            row.GetComponent<GUISingleButton>()!.onClick = () => Choose(row);
        takeBtn.onClick = Take;
        keepBtn.onClick = () =>
        {
            keeps = true;
            Take();
        };
        mask.onClick = Point;
        CallLater(() =>
        {
            if (taken == null && (options.Count == 0 || then == null && !isBoth))
                mask.onClick = Leave;
        }, UntilUnderstood);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        slide.LocalPosition = default; // a missed star can wait until one has seen what was won
        UITheBattle.instance.Alive()?.PutMissed(below: true);
        foot = takeBtn.Object.LocalPosition;
        if (then != null)
            takeBtn.text = TI18N.GetLang("GearChoiceGoOn");
        if (GearChoice.LevelOf(tray) is { } level)
            TellOfStar(level);
        options = GearChoice.Look(tray);
        if (isBoth)
            hint.Text = GearChoice.Look(tray, options[0].Piece.Id)[^1] is { IsWorn: true, Hero: var friend }
                ? string.Format(TI18N.GetLang("GearChoiceFriend"), friend.node?.name()) : TI18N.GetLang("GearChoiceBag");
        foreach (var (i, row) in rows.Index())
        {
            row.Object.Active = i < options.Count;
            if (i < options.Count)
                row.Show(options[i]);
        }

        if (hint.Object.Active)
            card.Height = Hinted;
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        UITheBattle.instance.Alive()?.PutMissed(below: false);
        if (atFeet != null)
            atFeet.Active = true;
        atFeet = null;
        Undress();
    }

    /// <summary>A press chooses, and so do numbers and the keys that walk. Until then the piece under the pointer is tried on.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        takeBtn.Object.Active = taken == null && chosen != null;
        keepBtn.Object.Active = takeBtn.Object.Active && old.Object.Active;
        TurnToShow();
        if (taken != null || options.Count == 0 || TouchRouter.IsSpared(Object))
            return;
        if (Input.WentDown(Key.A) || Input.WentDown(Key.Left) || Input.WentDown(Key.D1))
            Choose(rows[0]);
        else if (Input.WentDown(Key.D) || Input.WentDown(Key.Right) || Input.WentDown(Key.D2))
            Choose(rows[options.Count - 1]);
        else if (chosen != null)
            return;
        else if (Input.WentDown(Key.Enter))
            Point();
        else if (Input.PointerDelta != default && rows.Find(static row => row.Object.Active && row.GetComponent<HitArea>()!.Contains(Input.Pointer)) is { } pointed)
            TryOn(pointed);
    }

    private void Choose(GearChoiceRow row)
    {
        if (taken != null || options.Count == 0)
            return;
        chosen = row;
        hint.Object.Active = false;
        foreach (var one in rows)
            one.chosen.Active = one == row;
        before.Text = row.Option.IsWorn ? row.Option.Before : "";
        old.Object.Active = before.Text.Length > 0;
        card.Height = Chosen + (old.Object.Active ? Replaces : 0);
        takeBtn.Object.LocalPosition = old.Object.Active ? foot + new Vector3(BesideKeep, -Replaces, 0) : foot;
        if (row.Option.Old != null)
            ItemLook.DrawIcon(old, row.Option.Old);
        TryOn(row);
    }

    /// <summary>Whoever would wear it shows it.</summary>
    private void TryOn(GearChoiceRow row)
    {
        if (row == tried)
            return;
        tried = row;
        if (UITheBattle.instance.Alive()?.Object.Find("NewLevel") is { Active: true } plate)
            (atFeet, plate.Active) = (plate, false);
        foreach (var one in rows.Take(options.Count))
        {
            one.icon.Object.LocalScale = new Vector3(one == row ? Tried : 1);
        }

        Undress();
        Dress(row.Option.Hero, row.Option.Piece);
    }

    /// <summary>Nobody tries anything on any more.</summary>
    private static void Undress()
    {
        foreach (var hero in GearFinds.Team)
            Dress(hero, null);
    }

    /// <summary>With sword and shield up, as one knows them: then nothing hides what is new.</summary>
    private static void Dress(HeroData hero, ItemData? piece)
    {
        if (UnitOf(hero).Alive() is not { } unit || unit.GetComponent<WornGear>().Alive() is not { } gear)
            return;
        gear.Try(piece);
        foreach (var body in gear.Object.GetComponentsBelow<ModelRenderer>())
            body.IsProud = piece != null;
        if (piece != null)
            unit.pm?.VictoryMovement();
    }

    /// <summary>What hangs at a hip or on a back would lie behind them. Whoever has it looks one in the face again.</summary>
    private void TurnToShow()
    {
        if (tried == null || UITheBattle.instance.Alive() is not { IsWon: true } || ThirdCamera.instance.Alive() is not { } camera || UnitOf(tried.Option.Hero).Alive() is not { } hero)
            return;
        var side = taken == null && hero.GetComponent<WornGear>().Alive() is { } gear ? gear.SideOf(tried.Option.Piece) : 0;
        hero.Object.Rotation = Quaternion.Slerp(hero.Object.Rotation, Maths.LookRotation(-camera.IntoPicture, Vector3.UnitY) * Maths.Turn(-side, Vector3.UnitY), 1 - MathF.Exp(-Turning * Time.RealDelta));
    }

    /// <summary>The third star of the level that brought them brings the other piece, too. Who chooses later reads which level that was.</summary>
    private void TellOfStar(SceneNode level)
    {
        var isHere = UITheBattle.instance.Alive() is { IsWon: true } && GameLibrary.dungeonId == level.SceneId;
        isBoth = isHere && GameLibrary.star.LastOrDefault() == 1 || GameLibrary.mapOrdinary.GetValueOrDefault(level.bigmap_id)?.GetValueOrDefault(level.SceneId)?.LastOrDefault() == 1;
        hint.Text = isHere ? TI18N.GetLang("GearChoiceStar") : string.Format(TI18N.GetLang("GearChoiceStarOf"), LevelNumbers.Of(level.SceneId));
        if (isBoth)
            title.Text = TI18N.GetLang("GearChoiceBoth");
        hint.Object.Active = isBoth || !isHere || !UITheBattle.instance!.PromiseForStar(hint.Text);
    }

    /// <summary>Whoever presses beside the two was still at what came before, or looks for a way on: they show themselves.</summary>
    private void Point()
    {
        if (taken == null)
            StartRoutine(Swell());
    }

    private IEnumerator Swell()
    {
        const float seconds = 0.5f, by = 0.07f;
        for (var passed = 0f; passed < seconds && taken == null; passed += Time.RealDelta)
        {
            foreach (var (i, row) in rows.Index())
                row.Object.LocalScale = Vector3.One * (1 + by * MathF.Max(0, MathF.Sin((passed / seconds * 1.5f - i * 0.5f) * MathF.PI)));
            yield return null;
        }

        foreach (var row in rows)
            row.Object.LocalScale = Vector3.One;
    }

    /// <summary>Takes the chosen piece before something else than what was to come. False where none is chosen.</summary>
    internal bool TakeBefore(Action next)
    {
        if (chosen == null)
            return false;
        then = next;
        Take();
        return true;
    }

    private void Take()
    {
        if (taken != null || chosen == null)
            return;
        taken = chosen;
        NotePress();
        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(tray, "", 1, taken.Option.Piece.Id);
    }

    private IEnumerator Wear(GearChoiceRow wanted)
    {
        TakePresses();
        (old.Object.Active, card.Height) = (false, Plain);
        foreach (var done in rows)
            done.GetComponent<HitArea>()!.Enabled = false;
        var given = isBoth ? GearChoice.Look(tray, wanted.Option.Piece.Id) : [wanted.Option];
        var worn = given.FindAll(option => option.IsWorn && !(keeps && option.Piece.Id == wanted.Option.Piece.Id));
        foreach (var option in worn)
            GearFinds.Wear(new GearFind(option.Piece, option.Hero, 0));
        if (keeps)
        {
            (hint.Object.Active, card.Height, hint.Text) = (true, Hinted, string.Format(TI18N.GetLang("GearChoiceKept"), wanted.Option.Old?.Name));
            Undress();
        }
        else if (wanted.Option.IsWorn)
        {
            Debut.Await(wanted.Option.Hero, wanted.Option.Piece);
        }

        foreach (var row in rows.Take(options.Count).OrderBy(row => row != wanted))
        {
            var wearer = worn.Find(option => option.Piece.Id == row.Option.Piece.Id)?.Hero;
            if (wearer != null)
                row.ShowWearer(wearer);
            if (wearer != null || row == wanted && !keeps)
            {
                yield return Fly(row, wearer, row == wanted);
                if (wearer != null)
                    Dress(wearer, row.Option.Piece);
            }
            else if (!isBoth && row != wanted) // it lies in the bag
                row.Fade();
        }

        yield return Look(Admiring);
        Leave();
    }
}

/// <summary>One of the pieces.</summary>
public sealed class GearChoiceRow : GearRow
{
    private const float Passed = 0.35f;

    /// <summary>The piece makes room for what comes off for it.</summary>
    private const float Aside = 32;

    public SceneObject chosen, thing;
    public Sprite old;

    public GearOption Option { get; private set; } = null!;

    public void Show(GearOption option)
    {
        Option = option;
        Show(option.Piece, option.Hero);
        gain.Text = option.Gain;
        headFrame.Object.Active = head.Object.Active = option.Hero != GearFinds.Team.First();
        if (option is not { IsWorn: true, Old: { } worn })
            return;
        old.Object.Active = true;
        ItemLook.DrawIcon(old, worn);
        thing.LocalPosition += Vector3.UnitX * Aside;
    }

    /// <summary>This one goes back.</summary>
    public void Fade()
    {
        foreach (var part in Object.GetComponentsBelow<Widget>())
            part.Alpha *= Passed;
    }
}
