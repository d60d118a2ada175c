#include "online/BOPlayerDetailData.h"

#include "online/CloudRecords.h"
