using BattleCore;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Game.Tests;
using PB_StageDatas;
using ProtoBuf;

namespace Harbour.Play.Tests;

/// <summary>The example stages, from start to end, with units that only stand, walk and fall.</summary>
public sealed class StageTests : IDisposable
{
    private readonly LogLines log = new();

    public void Dispose()
    {
        log.Dispose();
        Assert.Empty(log.Errors);
    }

    [Theory]
    [InlineData("waves", true, 0, "when crabs is beaten")]
    [InlineData("door", true, 0, "when sentry dies")]
    [InlineData("timer", true, 0, "when bell rings")]
    [InlineData("zone", true, 0, "when ring is entered")]
    [InlineData("stars", true, 0b111, "when crabs is beaten")]
    [InlineData("outcome", true, 0, "when crab is beaten")]
    public void An_example_is_won(string name, bool isWon, int stars, string turn)
    {
        var field = Play(name, 1);
        Assert.Equal((isWon, stars), (field.GetIsAchieved(), field.GetStageStar()));
        Assert.Contains(field.Story, line => line.EndsWith(turn, StringComparison.Ordinal));
    }

    [Fact]
    public void Who_only_stands_there_loses_to_the_tide()
    {
        var field = Play("outcome", 1, strikes: false);
        Assert.Equal((true, false, "The tide was faster."), (field.GetIsEnded(), field.GetIsAchieved(), field.m_strFailInfo));
    }

    [Fact]
    public void One_seed_gives_one_story()
    {
        var first = Play("waves", 7).Story;
        Assert.Equal(first, Play("waves", 7).Story);
        Assert.NotEqual(first, Play("waves", 8).Story);
    }

    private static Field Play(string name, int seed, bool strikes = true)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed });
        var isLoaded = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isLoaded = true);
        Assert.True(host.RunUntil(() => isLoaded));

        var field = new SceneObject(name).AddComponent<Field>();
        field.Strikes = strikes;
        StageManager.Instance.CurStage = SceneBaseManager.instance = field;
        var file = new MemoryStream(Resources.Load<TextAsset>("mapData/examples/" + name)!.Bytes);
        field.Init(1, Serializer.Deserialize<MapEditConfigData>(file), seed);
        Assert.True(host.RunUntil(field.GetIsEnded, 60), string.Join('\n', field.Story));
        return field;
    }

    /// <summary>A battle whose player walks on and strikes one foe down after another.</summary>
    private sealed class Field : SceneBaseManager
    {
        private readonly List<CharacterState> foes = [];
        private CharacterState player = null!;
        private int ticks;

        public bool Strikes { get; set; }

        /// <summary>When each trigger fired.</summary>
        public List<string> Story { get; } = [];

        protected override void _PlaceElements()
        {
            SetMsgSenderCallBack((_, message) => Note(message));
            player = new SceneObject("player").AddComponent<CharacterState>();
            player.EditorID = TriggerDefine.PLAYER_EDITOR_ID;
        }

        public override CharacterState CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow)
        {
            var unit = new SceneObject($"monster {md.id}", parent).AddComponent<CharacterState>();
            unit.CharData = md;
            if (md.groupIndex == 0)
                foes.Add(unit);
            return unit;
        }

        public override void Tick()
        {
            ticks++;
            player.Object.Position += new System.Numerics.Vector3(0, 0, 0.04f);
            if (Strikes && foes.Count > 0 && RandomInt() < 3)
                Strike(foes[0]);
            base.Tick();
        }

        private void Note(NotifyClientMessage message)
        {
            if (message is not MessageTriggerNodeExecBegin step)
                return;
            if (step.m_CallerNodeId == 0)
                Story.Add($"{GameTime.TickToRealTime(ticks):0.00} {GetMapData().triggerDatas.Find(t => t.id == step.m_TriggerId)!.name}");
        }

        private void Strike(CharacterState foe)
        {
            foes.Remove(foe);
            foe.isDie = true;
            EditorEvent_EnityDied.GetPtr().Set(foe.EditorID, foe.GetID()).Raise(foe.EditorID);
            EntityDieEvent.GetPtr().Set(foe.GetID(), player.GetID()).Raise(foe.GetID());
        }
    }
}
