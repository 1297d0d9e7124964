using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What monsters say in a fight.
public abstract partial class BasePlayerAI
{
    private const float BubbleSeconds = 2, TalkingDistance = 2, BelowBars = 0.84f;
    private const int AtOnce = 1, WhenNear = 2, WhenHurt = 3;
    private const int Whole = 0, AnyLine = 1, LineAfterLine = 2;

    /// <summary>What the unit says in a fight: a row of the monsters' lines, 0 for nothing.</summary>
    public int DiaLogID;

    private MonsterDialogNode? mdNode;

    /// <summary>It speaks as soon as its target is near, or as near as its row says.</summary>
    private bool isDistanceDialog;
    private FightLine? said;
    private Routine? talk;

    private void PrepareDialog()
    {
        thisCs.OnDead += FallSilent;
        if (DiaLogID != 0 && Tables.Row<MonsterDialogNode>(DiaLogID) is { } row)
            MonsterDiaLog(mdNode = row);
    }

    private void MonsterDiaLog(MonsterDialogNode node)
    {
        switch (node.triggerType)
        {
            case [AtOnce, ..]: Speak(); break;
            case [WhenNear, ..]: isDistanceDialog = true; break;
            case [WhenHurt, ..]: thisCs.OnHit += OnHitDialog; break;
        }
    }

    private void CheckDistanceDialog()
    {
        if (!isDistanceDialog || targetCs == null || DistanceTo(targetCs.Object.Position) >= (mdNode?.triggerType is [_, var paces, ..] ? paces : TalkingDistance))
            return;
        isDistanceDialog = false;
        Speak();
    }

    private void OnHitDialog(CharacterState mCs)
    {
        if (mCs.isDie || mdNode?.triggerType is not [_, var percent, ..] || mCs.currentHp > mCs.maxHp * percent / 100f)
            return;
        mCs.OnHit -= OnHitDialog;
        Speak();
    }

    internal void Speak() => talk = mdNode is { } lines ? StartRoutine(MonsterDialogBubble(lines)) : null;

    /// <summary>Lines end with their mark, so the last piece is always empty.</summary>
    private IEnumerator MonsterDialogBubble(MonsterDialogNode node)
    {
        var lines = (node.content ?? "").Split('|');
        var count = lines.Length - 1;
        var chosen = node.playType == AnyLine && count > 1 ? Chance.Range(0, count) : 0;
        // A large guest comes from beyond the picture: nobody would know whose words these are.
        if (!IsSeen())
            yield return Wait.For(IsSeen);
        switch (node.playType)
        {
            case Whole:
                Say(node.content ?? "");
                break;
            case AnyLine:
                Say(lines[chosen]);
                break;
            case LineAfterLine:
                for (var i = 0; i < count; i++)
                {
                    Say(lines[i]);
                    yield return Wait.Seconds(BubbleSeconds);
                }

                break;
        }
    }

    /// <summary>Half of it is in the picture, and below the bars along its upper edge.</summary>
    private bool IsSeen() => Camera.Main is not { } camera
        || !GameLibrary.isBossChuChang && camera.ToViewport(Object.Position + new Vector3(0, ThirdCamera.HeightOf(Object) / 2, 0)) is { X: >= 0 and <= 1, Y: >= 0 and <= BelowBars, Z: > 0 };

    protected void Say(string text, float seconds = BubbleSeconds) => said = FightWords.Say(Object, text, seconds);

    /// <summary>Somebody else has something to say.</summary>
    internal void Hush() => said?.End();

    private void FallSilent(CharacterState dead) => FallSilent();

    /// <summary>Nor does it say what it hasn't said yet.</summary>
    internal void FallSilent()
    {
        isDistanceDialog = false;
        StopRoutine(talk);
        Hush();
    }
}
