/*
 * Keeps repeated trouble quiet: one flag for refusals, one set for damaged sections.
 */
#include "save/SaveNotices.h"

#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {

void SaveNotices::OnRefused() {
  if (!std::exchange(m_ToldOfRefusal, true)) MorvOstrelManager::Tell("游戏进度暂时无法保存，\n请检查设备的存储空间。");
}

void SaveNotices::OnSetAside(SectionType section) {
  if (section != SectionType::Config) m_Missing.insert(section);   // settings are soon made again
}

void SaveNotices::OnGameBegins() {
  // The exchange empties the set, so the next game begins without this notice.
  if (!std::exchange(m_Missing, {}).empty()) MorvOstrelManager::Tell("存档已损坏，无法读取。\n损坏的文件已另行保留。");
}

}  // namespace Talvo
