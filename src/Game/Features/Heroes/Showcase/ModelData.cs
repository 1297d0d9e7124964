using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where models are shown; the lottery has two kinds of its own.</summary>
public enum PosType
{
    Hero1, Hero2, Hero3, Hero4, Hero5, EmbattlePos, DetailPos, TitlePos, OnlyShowModel, Lorry, heroEffect, NpcPos, EquipPos,
    petAndMountPos, Wargroove, Pet, PetSummon, All, throneTeam, None,
}

/// <summary>For which screen a model is shown: each frames it in its own way.</summary>
public enum ModelDataType
{
    HeroDetails, Skin, Equip, TaskDialogue, SignIn, SceneEntry, Select, ShopMallPetMountBuy, EndlessTrial, Mount, DailyPrepaid,
    FuBenDialogue, Pet, PetDetails, PetDetailsTip, GoIntoBattle, PetLottryShow, Dialogue, FBShare,
}

/// <summary>A model that is shown beside a screen, and how.</summary>
public sealed class ModelData
{
    public long modelId;
    public int modelParameterId;
    public PosType posType;

    /// <summary>Turns the model when it is dragged.</summary>
    public SpinWithMouse? spin;
    public ModelDataType modelDataType;
    public SceneObject? modelObj;
    public ModelNode? modelNode;
    public ModelParameterNode? modelParameterNode;

    public ModelData(long modelId, PosType pos, ModelDataType modelDataType, SpinWithMouse? spin)
    {
        posType = pos;
        this.spin = spin;
        this.modelDataType = modelDataType;
        ModelId = modelId;
    }

    public long ModelId
    {
        get => modelId;
        set
        {
            if (modelId == value)
                return;
            modelId = value;
            if (Tables.Row<ModelNode>(value) is not { } row)
            {
                GameDebug.LogError("模型表没有此ID" + value, DebugLevel.None);
                return;
            }

            modelNode = row;
            modelParameterId = row.modelDataType?.Length > (int)modelDataType ? row.modelDataType[(int)modelDataType]
                : modelParameterId;
        }
    }

    public ModelNode? Node => modelNode;

    /// <summary>How the model stands, and from where it is seen.</summary>
    public ModelParameterNode? ModelParameterNode
    {
        get
        {
            if (modelParameterNode?.id == modelParameterId)
                return modelParameterNode;
            if (Tables.Row<ModelParameterNode>(modelParameterId) is { } row)
                modelParameterNode = row;
            else
                GameDebug.LogError("模型数据没有此ID" + modelParameterId, DebugLevel.None);
            return modelParameterNode;
        }
    }
}
