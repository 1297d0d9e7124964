using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A pet that goes with its master: it runs after them, looks about when they stand, lies down when that takes long, and has
/// something to say in town.
/// </summary>
public sealed partial class Pet_AI : Component
{
    private const string NameTemplate = "Prefab/public/OtherName";
    private const string BubbleTemplate = "Prefab/UIPanel/PetTalkLabel";

    /// <summary>In a fight a plate would hide who fights.</summary>
    private const string HelpTemplate = "Prefab/Battle/PetHelp";
    private const float NameHeight = 0.3f, NameSight = 4;
    private const float BubbleHeight = 30, BubbleRoom = 28, LookPeriod = 0.2f;

    /// <summary>Room for its words between its feet and its name.</summary>
    private const float BelowFeet = 46;
    private const float LostDistance = 5;
    private const float LineSeconds = 4;
    private const float FirstPause = 8, LastPause = 12;

    /// <summary>After so many seconds of standing it looks about, after so many more it lies down.</summary>
    private const float IdleSeconds = 10;
    private const float RestSeconds = 24;

    public long petID;

    /// <summary>What the player calls it; the table's name without one.</summary>
    public string petNamestr = "";

    public Animator? anim;
    public NavigationAgent nav;
    public CharacterState? master;
    public float distance;
    public float randomTime;
    public SceneObject? petName;
    public PetNode? petnode;
    public long csID;

    /// <summary>It may say something once <see cref="InternalTime"/> has passed.</summary>
    public bool isMajor;
    public float InternalTime;

    /// <summary>It starts running at the one distance and stops at the other.</summary>
    public float followDis = 1.7f;
    public float stopDis = 0.6f;
    public bool isRun;

    /// <summary>It goes with another player, and only comes along.</summary>
    private bool IsOthers => master.Alive() is { isNetworking: true, IsPlayer: false } && master != CharacterManager.playerCS;

    private bool IsBesidePlayer =>
        CharacterManager.player is { } hero && Vector3.Distance(hero.Position, Object.Position) < NameSight;

    private SceneObject? bubbleObj;
    private SceneObject? head;
    private float restTime;
    private bool isNameBelow;

    /// <summary>In town a newcomer would take its name for their own.</summary>
    private static partial bool IsUnnamed { get; }

    public void InitPet(CharacterState cs, long petID, string petnm)
    {
        (master, this.petID, petNamestr, csID) = (cs, petID, petnm, cs.CharData?.id ?? 0);
        anim = GetComponent<Animator>();
        nav = Object.GetOrAddComponent<NavigationAgent>();
        (nav.StoppingDistance, nav.Speed) = (0.8f, cs.moveSpeed - 0.1f);
        head = Object.Find("Headbuff");
        petnode = Tables.Row<PetNode>(petID);
        if (petnode == null)
            return;
        if (petName == null)
            petName = CharacterManager.MakeHead(NameTemplate, petID + "_head");
        ChangePetName(petNamestr);
    }

    /// <summary>Shows another name: the player's own, or a text of the player's language.</summary>
    public void ChangePetName(string petname)
    {
        petNamestr = petname;
        if (petName == null || petnode == null)
            return;
        var text = petname.Length == 0 ? petnode.name : FerrowUtil.GetLanguageConfigValue(petname) is { Length: > 0 } known
            ? known : petname;
        petName.GetComponent<Label>()!.Text = Label.Escape(text);
    }

    public void SetPetNameInvisible(bool b)
    {
        if (petName != null && petName.Active != b)
            petName.Active = b;
    }

    public float GetRandomTime() => Looks.Range(FirstPause, LastPause);

    /// <summary>Says something over its name; for a while, or until it says the next thing.</summary>
    public void PetDialogBubble(string content, float time, bool isSkip)
    {
        if (petName == null)
            return;
        if (bubbleObj == null)
            bubbleObj = CharacterManager.MakeHead(GameLibrary.IsMajorScene() ? BubbleTemplate : HelpTemplate, "PetWords");
        if (bubbleObj == null)
            return;
        var words = bubbleObj.GetComponentBelow<Label>(withInactive: true)!;
        words.Text = content;
        bubbleObj.SetParent(petName, Keep.Nothing);
        bubbleObj.LocalPosition = new Vector3(0, BubbleHeight, 0);
        bubbleObj.Active = true;
        if (GameLibrary.IsMajorScene() && bubbleObj.GetComponent<Sprite>() is { } plate)
        {
            plate.Resize(words.PrintedSize.X + BubbleRoom, words.PrintedSize.Y + BubbleRoom / 2);
            words.Object.LocalPosition = new Vector3(0, plate.Height / 2, 0); // it grows upwards
            CancelCalls(LookForButtons);
            CallEvery(LookForButtons, 0, LookPeriod);
        }

        CancelCalls(HideBubble);
        if (!isSkip)
            CallLater(HideBubble, time);
    }

    protected override void OnStarted()
    {
        nav.Enabled = false;
        nav.Enabled = true;
        if (!GameLibrary.IsMajorScene())
        {
            if (!IsOthers)
                BeginToHelp();
            return;
        }

        if (master == null || master != CharacterManager.playerCS)
            return;
        (isMajor, InternalTime) = (true, GetRandomTime());
    }

    protected override void OnFixedStep()
    {
        var isOver = SceneBaseManager.instance.Alive() is { isDungeonsEnd: true }; // its master cheers, and it stands before them
        SetPetNameInvisible(!GameLibrary.isBossChuChang && !isOver && (!IsOthers || IsBesidePlayer) && !IsUnnamed);
        if (GameLibrary.isBossChuChang)
            return;
        if (master == null)
        {
            EffectPool.Instance.Despawn(Object, true);
            return;
        }

        Follow(master);
        if (!isMajor)
            return;
        InternalTime -= Time.FixedDelta;
        if (InternalTime <= 0)
            StartRoutine(Talk());
    }

    protected override void OnLateFrame()
    {
        if (petName == null || head == null)
            return;
        var above = BattleUtil.WorldToScreenPoint(head.Position + new Vector3(0, NameHeight, 0));
        isNameBelow = HidesHealth(above) || IsOverName(petName, above) || HidesMaster(petName);
        petName.Position = isNameBelow ? BattleUtil.WorldToScreenPoint(Object.Position) : above;
        if (isNameBelow)
            petName.LocalPosition -= new Vector3(0, BelowFeet, 0);
    }

    /// <summary>Its master's name, or another's, stands there already.</summary>
    private static bool IsOverName(SceneObject own, Vector3 place)
    {
        own.Position = place;
        foreach (var other in own.Parent!.Children)
        {
            if (!other.Active || other == own || other.GetComponent<Label>() is not { Text.Length: > 0 } name)
                continue;
            var (between, room) = (Vector3.Abs(other.LocalPosition - own.LocalPosition),
                (name.PrintedSize + own.GetComponent<Label>()!.PrintedSize) / 2);
            if (between.X < room.X && between.Y < room.Y)
                return true;
        }

        return false;
    }

    private static bool HidesMaster(SceneObject name)
    {
        var (middle, half) = (ScreenSpace.FromWorld(name.Position), name.GetComponent<Label>()!.PrintedSize / 2);
        return PlateRoom.HidesHero(middle - half, middle + half);
    }

    /// <summary>What stands over the pet would lie on its master's health: then it stands below its feet.</summary>
    private bool HidesHealth(Vector3 place)
    {
        const float wide = 170, low = 30, high = 55, room = 15;
        if (master.Alive() is not { IsMainHero: true, hpBar: { } bar } || bar == null || !bar.Object.ActiveInTree)
            return false;
        var way = ScreenSpace.FromWorld(bar.Object.Position) - ScreenSpace.FromWorld(place);
        var more = isNameBelow ? room : 0;
        return MathF.Abs(way.X) < wide + more && way.Y > -low - more && way.Y < high + more;
    }

    protected override void OnReturnedToPool() => DropWords();

    protected override void OnDestroyed() => DropWords();

    private void DropWords()
    {
        Unhear();
        if (petName != null)
            petName.Destroy();
        (petName, bubbleObj, slider, isCulling) = (null, null, null, false);
    }

    private void HideBubble()
    {
        CancelCalls(LookForButtons);
        if (bubbleObj != null)
            bubbleObj.Active = false;
    }

    /// <summary>Nobody could read it below a button.</summary>
    private void LookForButtons()
    {
        if (bubbleObj != null && bubbleObj.GetComponent<Sprite>() is { } plate
            && CharacterManager.IsHeadCovered(bubbleObj.Position, BubbleRoom, plate.Width / 2))
            HideBubble();
    }

    private void Follow(CharacterState master)
    {
        var way = master.Object.Position - Object.Position;
        distance = new Vector2(way.X, way.Z).Length();
        if (distance >= LostDistance)
        {
            nav.Enabled = false;
            master.PlacePet(Object);
            nav.Enabled = true;
        }

        if (distance > followDis || (isRun && distance > stopDis))
            Run(master);
        else
            Stand();
    }

    private void Run(CharacterState master)
    {
        (isRun, randomTime, restTime) = (true, 0, 0);
        SetFlag("Rest", false);
        SetFlag("Run", true);

        // Whoever rides is faster, and so is their pet.
        nav.Speed = MathF.Max(0.5f, master.moveSpeed - 0.1f);
        nav.StoppingDistance = MathF.Abs(stopDis - 0.1f);
        nav.IsStopped = false;
        nav.SetDestination(master.Object.Position);
    }

    private void Stand()
    {
        if (isRun)
        {
            nav.ResetPath();
            SetFlag("Run", false);
            isRun = false;
        }

        randomTime += Time.FixedDelta;
        restTime += Time.FixedDelta;
        SetFlag("Rest", restTime >= RestSeconds);
        if (randomTime < IdleSeconds || anim == null)
            return;
        randomTime = 0;
        anim.SetTrigger("Idle02");
    }

    private void SetFlag(string flag, bool isOn)
    {
        if (anim != null)
            anim.SetBool(flag, isOn);
    }

    /// <summary>One of its lines, or all of them one after another.</summary>
    private IEnumerator Talk()
    {
        isMajor = false;
        var lines = petnode?.leisureDialogue.FindAll(static line => line.Length > 0) ?? [];
        if (lines.Count > 0 && petnode!.playType == 2)
        {
            PetDialogBubble(lines[Looks.Range(0, lines.Count)], LineSeconds, false);
            yield return null;
        }
        else if (petnode?.playType == 1)
        {
            foreach (var (i, line) in lines.Index())
            {
                var isLast = i == lines.Count - 1;
                PetDialogBubble(line, LineSeconds, !isLast);
                if (!isLast)
                    yield return Wait.Seconds(LineSeconds);
            }
        }

        (InternalTime, isMajor) = (GetRandomTime(), true);
    }
}
